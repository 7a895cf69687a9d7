import { Component, Input } from '@angular/core';

/** What else is to be known of a step that is done, in its heading. */
@Component({
  selector: 'app-step-facts',
  template: `
    @for (fact of facts; track $index) {
      @if (fact) {
        <span
          ><bdi>{{ fact }}</bdi></span
        >
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    span + span::before {
      content: ' · ';
    }
  `,
  host: { class: 'soft' },
})
export class StepFacts {
  @Input({ required: true }) facts!: unknown[];
}
