import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnChanges,
} from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { ownStep, type TeamTask } from '../../../core/records/task';
import { sameKey } from '../../../core/server/same-key';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { DueBadge } from '../due';
import type { TaskGroup } from './task-list';

/** Tasks in their groups; a tap on one opens it. */
@Component({
  selector: 'app-task-groups',
  imports: [DueBadge, IonIcon, TranslatePipe],
  templateUrl: './task-groups.html',
  styleUrls: ['../../../widgets/day-list.css', './task-groups.css'],
  // Hundreds of tasks are only looked at anew when they, or the minute, have changed.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskGroups implements OnChanges {
  private readonly resource = inject(Resource);
  @Input({ required: true }) groups!: TaskGroup[];
  /** So many tasks are drawn. */
  @Input({ required: true }) limit!: number;
  /** One day is shown: its name stands above already. */
  @Input({ required: true }) isOneDay!: boolean;
  /** The time by which a task is late. */
  @Input({ required: true }) now!: number;
  @Output() readonly chosen = new EventEmitter<TeamTask>();

  protected drawn: { group: TaskGroup; tasks: TeamTask[] }[] = [];

  ngOnChanges(): void {
    let left = this.limit;
    this.drawn = [];
    for (const group of this.groups) {
      if (left <= 0) break;
      this.drawn.push({ group, tasks: group.tasks.slice(0, left) });
      left -= group.tasks.length;
    }
  }

  protected nameOf({ name, day }: TaskGroup): string {
    if (name === undefined) return day ? showDate(day) : this.resource.label('Others_small_todo');
    return name || this.resource.label('unnamed_todo');
  }

  /** How far somebody has come with it. */
  protected standingOf(task: TeamTask): string {
    const { statusUpdatedBy, statusDesc } = ownStep(task) ?? {};
    return statusUpdatedBy ? oneLine([statusDesc, statusUpdatedBy]) : '';
  }

  protected isMine({ assignedTo }: TeamTask): boolean {
    return sameKey(assignedTo, this.resource.personId);
  }
}
