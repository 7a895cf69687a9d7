import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import type { Facility, Key } from '../../../core/state/types';
import { localName, type LabelKey } from '../../../core/texts/labels';
import { Chooser, type Choosing } from '../../../widgets/chooser';

type Row = Record<string, string | undefined> & Pick<Facility, 'facilityLocalName'>;

interface Kind {
  title: LabelKey;
  /** The fields of a row that hold its key and its text. */
  key: string;
  text: string;
  /** The row that takes the choice back, where there need not be one. */
  none?: LabelKey;
}

const FACILITY: Kind = { title: 'choose_facility_pick', key: 'fId', text: 'name' };

/** What else is listed, by the parameter that asks for it. */
const KINDS = {
  isTown: { title: 'choose_town_reg', key: 'townCode', text: 'townDesc', none: 'no_town_pick' },
  isPrefix: { title: 'title_reg', key: 'code', text: 'desc', none: 'no_title_pick' },
  isRelation: { title: 'kin_relation_reg', key: 'code', text: 'desc', none: 'no_relation_pick' },
} satisfies Record<string, Kind>;

/**
 * Lets the user choose a facility, or what a flag says. Closes with the row, or with `null` when the choice is taken
 * back.
 */
@Component({
  selector: 'page-select-facility',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-chooser
      [choosing]="choosing"
      (picked)="close($event)"
      (takenBack)="close(null)"
      (closed)="close()"
    />
  `,
})
export class SelectFacility implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  readonly close = closer<object | null>();

  fArray?: object[];
  /** The key of what is chosen now. */
  fId?: Key;
  isTown?: boolean;
  isPrefix?: boolean;
  isRelation?: boolean;

  protected choosing!: Choosing<Row>;

  ngOnInit(): void {
    const flag = (Object.keys(KINDS) as (keyof typeof KINDS)[]).find((flag) => this[flag]);
    const { title, key, text, none }: Kind = flag ? KINDS[flag] : FACILITY;
    this.choosing = {
      title: this.resource.label(title),
      rows: (this.fArray ?? []) as Row[],
      reads: ({ facilityLocalName, ...row }) => ({
        text: localName(row[text], facilityLocalName?.names, this.resource.lang),
      }),
      chosen: { [key]: this.fId as string },
      none: none && this.resource.label(none),
    };
  }
}
