import { Pipe, inject, type PipeTransform } from '@angular/core';
import { localName } from './labels';
import { Resource } from '../state/resource';
import type { LocalNameList } from '../state/types';

/** The name of an item in the current language, where the data carry one; else its plain name. */
@Pipe({ name: 'localTranslate', pure: false })
export class LocalPicklistTranslatePipe implements PipeTransform {
  private readonly resource = inject(Resource);

  transform(plain: string | null | undefined, names: LocalNameList | string | null | undefined): string {
    return localName(plain, names, this.resource.lang);
  }
}
