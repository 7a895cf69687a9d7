import { Directive, ElementRef, Input, inject } from '@angular/core';
import { aboutCard, type About } from '../core/screen/about';

/** The card of whom a list, a menu or a question is about: `<div [appAbout]="patient"></div>`. */
@Directive({ selector: '[appAbout]' })
export class AboutCard {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input({ required: true }) set appAbout(whom: About) {
    this.element.replaceChildren(aboutCard(whom));
  }
}
