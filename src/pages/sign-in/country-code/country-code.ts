/*
 * Offers the countries of `countriesIn` in a chooser and closes with the picked one, or with
 * nothing. The rows are worked out on the phone, and `iso` must be set before ngOnInit, which
 * reads it once.
 */
import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import { Chooser, type Choosing } from '../../../widgets/chooser';
import { countriesIn, type Country } from '../phone-numbers';

/** Lets the user choose the country whose dialling code goes in front of the mobile number. */
@Component({
  selector: 'page-country-code',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="close($event)" (closed)="close()" />',
})
export class CountryCode implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  readonly close = closer<Country>();

  /** The country that is chosen now. */
  iso?: string;

  protected choosing!: Choosing<Country>;

  ngOnInit(): void {
    this.choosing = {
      title: this.resource.label('title_cC'),
      rows: countriesIn(this.resource.lang ?? 'en'),
      // Qatar gets "+974" at its end and the picture assets/flags/QA.svg, so the flag files have
      // to be named by the upper-case code.
      reads: ({ name: text, dialCode, iso }) => ({
        text,
        end: `+${dialCode}`,
        picture: `assets/flags/${iso}.svg`,
      }),
      chosen: { iso: this.iso },
    };
  }
}
