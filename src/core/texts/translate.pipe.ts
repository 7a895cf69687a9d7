import { Pipe, inject, type PipeTransform } from '@angular/core';
import { labelText, type LabelKey } from './labels';
import { Resource } from '../state/resource';

/** The text of a label in the current language. Looked up at every turn, since newer label sets arrive while the app runs. */
@Pipe({ name: 'translate', pure: false })
export class TranslatePipe implements PipeTransform {
  private readonly resource = inject(Resource);

  transform(key: LabelKey, lang = this.resource.lang): string {
    return labelText(this.resource, key, lang);
  }
}
