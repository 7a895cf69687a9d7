import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import type { TaggedColleague } from '../../../core/records/team-messages';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import { Chooser, type Choosing } from '../../../widgets/chooser';

/** Colleagues or patients, of whom a message can tag one at a time. */
@Component({
  selector: 'page-chat-user',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="close($event)" (closed)="close()" />',
})
export class ChatUser implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  readonly close = closer<TaggedColleague>();

  data!: TaggedColleague[];
  /** They are patients, whom their number tells from others. */
  patients?: boolean;

  protected choosing!: Choosing<TaggedColleague>;

  ngOnInit(): void {
    const uhid = this.resource.label('Uhid_cuser');
    this.choosing = {
      title: this.resource.label(this.patients ? 'tag_patient_cbox' : 'tag_colleague_cbox'),
      rows: this.data,
      reads: ({ id, name: text }) => ({ text, detail: this.patients ? `${uhid}- ${id}` : undefined }),
    };
  }
}
