import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { TABS, shownTabs, titleOf } from '../../../flows/tabs';
import { store } from '../../../platform/store';
import type { Option } from '../../../widgets/choice-bar';
import { RadioRows } from '../radio-rows';

/** The tab that opens after signing in. */
@Component({
  selector: 'app-start-tab',
  imports: [RadioRows, TranslatePipe],
  template: `
    <h2 class="heading" id="start-tab">{{ 'start_tab_head_sS' | translate }}</h2>
    <app-radio-rows
      aria-labelledby="start-tab"
      [options]="tabs"
      [value]="resource.defaultScreen?.code"
      (valueChange)="choose($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class StartTab {
  protected readonly resource = inject(Resource);

  /** The start screens stand in the order of the tabs; a tab that the user may not see is no place to begin. */
  protected get tabs(): Option[] {
    const { controls, lang, segementList } = this.resource;
    const shown = shownTabs(controls);
    return segementList.flatMap(({ code: value }, at) => {
      const tab = TABS[at];
      return tab && shown.includes(tab) ? [{ value, text: titleOf(tab, lang) }] : [];
    });
  }

  protected async choose(code: string): Promise<void> {
    const screen = this.resource.segementList.find((known) => known.code === code);
    this.resource.defaultScreen = screen;
    await store.set(`${this.resource.resourceId}_DEF_SCREEN`, JSON.stringify(screen));
  }
}
