import { ChangeDetectionStrategy, Component, Input, booleanAttribute, inject } from '@angular/core';
import { isAnswered, picturesIn } from '../../../core/forms/answers';
import { shownSections, shownTopics } from '../../../core/forms/conditions';
import type { FormContent, Section } from '../../../core/forms/form-record';
import { nameOf } from '../../../core/forms/reading';
import { GeneralService } from '../../../core/state/general-service';
import type { Key } from '../../../core/state/types';
import { StoredFiles } from '../../../flows/files/stored-files';
import { AnswerValue } from '../../../flows/forms/answer-value';

/** What was answered in a form, one question after the other. */
@Component({
  selector: 'app-form-answers',
  imports: [AnswerValue],
  template: `
    @let sections = answered;
    @if (sections.length) {
      <dl>
        @for (section of sections; track section) {
          <dt>{{ nameOf(section) }}</dt>
          <dd><app-answer-value [section]="section" [patientId]="patientId" /></dd>
        }
      </dl>
    }
  `,
  styles: `
    dl {
      display: grid;
      grid-template-columns: minmax(0, 2fr) minmax(0, 3fr);
      gap: var(--space-2) var(--space-3);
      margin: 0;
      padding: 0 var(--space-4) var(--space-3);
    }
    dt {
      color: var(--ink-soft);
      font-size: var(--text-s);
    }
    dd {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FormAnswers {
  private readonly files = inject(StoredFiles);
  private readonly generalService = inject(GeneralService);
  private content!: FormContent;

  @Input() patientId?: Key;
  /** Files are left out. */
  @Input({ transform: booleanAttribute }) noFiles = false;

  @Input({ required: true }) set form(form: FormContent) {
    this.content = form;
    void this.generalService.getFormMasters([form]);
    void this.files.load(picturesIn([{ noteContent: form }]));
  }

  protected nameOf(section: Section): string {
    return nameOf(section, this.generalService.fieldNames);
  }

  protected get answered(): Section[] {
    return shownTopics(this.content)
      .flatMap(shownSections)
      .filter((section) => isAnswered(section) && !(this.noFiles && section.type === 'file'));
  }
}
