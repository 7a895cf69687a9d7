import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonNav, IonToggle } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { alertCircle, calendarOutline, callOutline, createOutline, gitBranchOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { hasForm, type FilledFormResult, type FormEntry } from '../../../core/forms/form-record';
import {
  completeOwnStep,
  eventKey,
  type TaskEvent,
  type TaskStep,
  type TeamTask,
} from '../../../core/records/task';
import { ageAndSex } from '../../../core/screen/about';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLosing, closer } from '../../../core/screen/leaving';
import { sameKey } from '../../../core/server/same-key';
import { pageServer } from '../../../core/server/server';
import { withNulls } from '../../../core/server/replies';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';
import { deed } from '../../../flows/deed';
import { StoredFiles } from '../../../flows/files/stored-files';
import { Prescription } from '../../../flows/forms/prescription';
import { HandOff } from '../../../flows/hand-off';
import { iconOf } from '../../../widgets/directive-icons';
import { PAGE } from '../../../widgets/page';
import { DueBadge, thisMinute, urgencyOf } from '../due';
import { updateNotesForEvent, updateTaskStatus, type TaskStatusUpdate } from '../task-calls';
import { FormAnswers } from './form-answers';
import { StepBlock, type StatusWish } from './step-block';
import { TaskNotes } from './task-notes';
import { updateOf } from './task-update';

addIcons({ alertCircle, calendarOutline, callOutline, createOutline, gitBranchOutline });

/** One task: what it is about, how far it is, and what the user's team does next. */
@Component({
  selector: 'page-task-view',
  imports: [DueBadge, FormAnswers, IonToggle, PAGE, Prescription, StepBlock, TaskNotes],
  providers: [StoredFiles],
  templateUrl: './task-view.html',
  styleUrl: './task-view.css',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TaskView implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private readonly handOff = inject(HandOff);
  private readonly nav = inject(IonNav);
  private readonly close = closer();

  patientData!: TeamTask;

  /** The task as the list has it; the page works on a copy. */
  private listed!: TeamTask;
  protected readonly changing = deed(updateTaskStatus, () => this.patient, {
    of: ({ taskUpdates: [{ taskId, taskSeqNo, newStatus }] }) => [taskId, taskSeqNo, newStatus],
    busy: 'updating_spin_tV',
    failed: 'something_went_wrong_tV',
  });
  /** The keys of the orders that the user acknowledges. */
  private readonly acknowledged = new Set<string>();
  /** Forms that were filled and not saved yet, for the next try. */
  private readonly filled = new Map<Key, FormEntry>();

  private isActing = false;

  protected readonly hasForm = hasForm;
  protected readonly iconOf = iconOf;
  protected readonly showDate = showDate;
  protected readonly thisMinute = thisMinute;

  constructor() {
    this.resource
      .updateTeamTask()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.follow());
    beforeLosing(
      () => this.filled.size > 0 && !this.changing.isUnclear,
      () => this.patient,
    );
  }

  ngOnInit(): void {
    this.take(this.patientData);
  }

  /** Colleagues may work on the same task. */
  private follow(): void {
    const { taskId, assignedTo } = this.listed;
    const task = this.resource.rawTaskList.find(
      (known) => sameKey(known.taskId, taskId) && sameKey(known.assignedTo, assignedTo),
    );
    if (task && task !== this.listed) this.take(task);
  }

  private take(task: TeamTask): void {
    this.listed = task;
    this.patientData = structuredClone(task);
    completeOwnStep(this.patientData);
  }

  protected get isOrder(): boolean {
    return this.patientData.taskType === 'ORD';
  }

  protected get isPrescription(): boolean {
    return this.patientData.taskDetails?.directiveControls?.prescription === 'Y';
  }

  protected get events(): TaskEvent[] {
    return this.patientData.taskDetails?.events ?? [];
  }

  /** The steps that have begun. */
  protected get steps(): TaskStep[] {
    return this.patientData.taskGroup?.tasks.filter(({ currentStatus }) => currentStatus) ?? [];
  }

  protected keyOf(event: TaskEvent): string {
    return eventKey(event, this.events);
  }

  protected get isLate(): boolean {
    return urgencyOf(this.patientData.dueByDttm, thisMinute()) === 'overdue';
  }

  // The patient

  /** Nothing for work that is for no patient. */
  protected get patient() {
    const { patientId, patientInfo, facilityId } = this.patientData;
    return patientId ? { ...patientInfo, patientId, facilityId } : undefined;
  }

  protected get ageAndSex(): string {
    return ageAndSex(this.patient ?? {});
  }

  /** Their number, and where they are. */
  protected get place(): string {
    const { patientId, bed, patientInfo } = this.patientData;
    const where = [bed && `${this.resource.label('bed_tV')} ${bed}`, patientInfo?.location];
    return oneLine([String(patientId), ...where]);
  }

  /** Elsewhere, the same number may be another patient. */
  private get isHere(): boolean {
    return sameKey(this.patientData.facilityId, this.resource.facilityId);
  }

  protected get mayOpen(): boolean {
    return this.isHere && this.resource.permission.findPat;
  }

  protected get mayBook(): boolean {
    return this.isHere && this.resource.permission.bookApt;
  }

  protected openStay(): void {
    if (this.patient) void this.opener.push(this.nav, 'PatientDetailsPage', { patient: this.patient });
  }

  protected bookAppointment(): void {
    void this.handOff.above(this.nav, 'BAPT', { patientId: this.patientData.patientId });
  }

  protected makeCall(number?: string): void {
    this.resource.callNo(number);
  }

  protected openWorkFlow(): void {
    void this.opener.push(this.nav, 'TaskFlow', { data: this.patientData });
  }

  // Forms

  protected async viewForm({ conceptText: label, noteContent }: TaskEvent): Promise<void> {
    if (!noteContent) return this.dialogs.toast(this.resource.label('form_not_avail_tV'), 4000);
    const formDetails = [{ label, noteContent }];
    await this.opener.modal('formDisplay', { formDetails, flag: false, patientData: this.patientData });
  }

  protected async editForm(event: TaskEvent & { noteContent: object }): Promise<void> {
    const { conceptText: label, noteCode, noteContent } = event;
    const { conceptCode = this.patientData.conceptCode ?? '' } = event;
    const key = this.keyOf(event);
    const result = await this.fill(key, { id: conceptCode, label, noteCode, noteContent });
    if (!result) return;
    const form = withNulls(result.data[0]!.noteContent);
    const eventAscnNo = this.patientData.taskGroupDetail?.v_event_ascn_no;
    const { end } = await this.server.save(updateNotesForEvent, { conceptCode, eventAscnNo, form });
    if (end !== 'done') return;
    this.filled.delete(key);
    const edited = this.events.find((known) => this.keyOf(known) === key);
    if (edited) edited.noteContent = form;
  }

  /** Has a copy of a form filled. It goes on with what was filled, but not saved, before. */
  private async fill(key: Key, entry: FormEntry): Promise<FilledFormResult | undefined> {
    const result = await this.opener.modal('ClinicalForms', {
      concept: [structuredClone(this.filled.get(key) ?? entry)],
      patient: this.patient && this.patientData,
      lostOnClose: true,
    });
    if (result) this.filled.set(key, result.data[0]!);
    return result;
  }

  // The status

  protected async newActionTask(wish: StatusWish, step: TaskStep, block: StepBlock): Promise<void> {
    if (this.isActing) return;
    this.isActing = true;
    await this.moveOn(wish, step, block).finally(() => (this.isActing = false));
  }

  /** Fills the form first, where the step asks for one. */
  private async moveOn(wish: StatusWish, step: TaskStep, block: StepBlock): Promise<void> {
    const { noteApplicable, noteContent, noteTypeCode: noteCode, taskdetailacsnno } = step;
    let result: FilledFormResult | undefined;
    if (noteApplicable === 'Y' && noteContent) {
      const label = this.patientData.taskGroupDetail?.eventdesc || step.taskDesc;
      result = await this.fill(taskdetailacsnno, { label, noteCode, noteContent });
      if (!result) return;
    }
    const printLabels = await this.wantsLabels();
    if (printLabels === undefined) return;
    const { acknowledged } = this;
    const change = { ...wish, step, acknowledged, printLabels, result };
    await this.updateTask(updateOf(this.resource, this.patientData, change), block);
  }

  /** Asks only where something that has a label is acknowledged. */
  private async wantsLabels(): Promise<boolean | undefined> {
    const hasLabels = this.patientData.taskDetails?.printhislabels === 'Y';
    if (!hasLabels || !this.events.some((event) => this.isAcknowledged(event))) return false;
    return this.dialogs.ask({
      about: this.patient,
      message: this.resource.label('do_you_want_print_tV'),
      buttons: [
        { text: this.resource.label('No_do_you_want_print_tV'), value: false },
        { text: this.resource.label('Yes_do_you_want_print_tV'), value: true },
      ],
    });
  }

  /** The same goes out again, where no answer came. */
  protected async updateTask(update?: TaskStatusUpdate, block?: StepBlock): Promise<void> {
    const { end } = await this.changing.do(update);
    if (end === 'done') await this.close();
    if (end === 'refused') await block?.getTaskDetails({ tell: 'log' });
  }

  protected isAcknowledged(event: TaskEvent): boolean {
    return this.acknowledged.has(this.keyOf(event));
  }

  protected acknowledge(event: TaskEvent, isSeen: boolean): void {
    if (isSeen) this.acknowledged.add(this.keyOf(event));
    else this.acknowledged.delete(this.keyOf(event));
  }
}
