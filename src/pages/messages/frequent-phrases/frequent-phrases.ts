import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import type { Phrase } from '../../../core/state/types';
import { Chooser, type Choosing } from '../../../widgets/chooser';

/** What is written often, to be put into a message. */
@Component({
  selector: 'page-frequent-phrases',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="close($event)" (closed)="close()" />',
})
export class FrequentPhrases implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  readonly close = closer<Phrase>();

  data!: Phrase[];

  protected choosing!: Choosing<Phrase>;

  ngOnInit(): void {
    this.choosing = {
      title: this.resource.label('phrases_cbox'),
      rows: this.data,
      reads: ({ txt: text }) => ({ text }),
    };
  }
}
