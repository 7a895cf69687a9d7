import { ChangeDetectionStrategy, Component } from '@angular/core';
import { addIcons } from 'ionicons';
import { alertCircle, checkmarkCircle, ellipseOutline, timeOutline } from 'ionicons/icons';
import dayjs from 'dayjs';
import type { TaskStep, TeamTask } from '../../../core/records/task';
import { timeBetween, timeFromNow } from '../../../core/texts/dates';
import { AboutCard } from '../../../widgets/about';
import { PAGE } from '../../../widgets/page';
import { PROGRESS_LOOKS, progressOf } from '../progress';

addIcons({ alertCircle, checkmarkCircle, ellipseOutline, timeOutline });

/** Every step of a task's workflow: who did it and how late, who has it now, and what is still to come. */
@Component({
  selector: 'page-task-flow',
  imports: [AboutCard, PAGE],
  templateUrl: './task-flow.html',
  styleUrls: ['../step.css', './task-flow.css'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TaskFlow {
  data!: TeamTask;

  protected readonly progressOf = progressOf;
  protected readonly looks = PROGRESS_LOOKS;
  protected readonly timeFromNow = timeFromNow;

  protected get steps(): TaskStep[] {
    return this.data.taskGroup?.tasks ?? [];
  }

  /** How long after its time a step was completed. */
  protected delayOf({ isComplete, dueByDttm, statusDttm }: TaskStep): string {
    const isLate = isComplete && dueByDttm && dayjs(statusDttm).isAfter(dueByDttm);
    return isLate ? timeBetween(dueByDttm, statusDttm) : '';
  }
}
