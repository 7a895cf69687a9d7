import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonNav, IonToggle } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { alertCircle, calendarOutline, callOutline, createOutline, gitBranchOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { answersIn } from '../../../core/forms/filling';
import {
  hasForm,
  type FilledFormResult,
  type FormContent,
  type FormEntry,
} from '../../../core/forms/form-record';
import {
  completeOwnStep,
  eventKey,
  type TaskEvent,
  type TaskStep,
  type TeamTask,
} from '../../../core/records/task';
import { getTeamTasks, loadTeamTasks } from '../../../core/records/team-tasks';
import { ageAndSex } from '../../../core/screen/about';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLosing, closer } from '../../../core/screen/leaving';
import { sameKey } from '../../../core/server/same-key';
import { Server, type AskOptions } from '../../../core/server/server';
import { withNulls, withoutNulls } from '../../../core/server/replies';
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

/** A form that was filled and isn't saved yet. */
interface Unsaved {
  entry: FormEntry;
  /** What the user saw before they filled it. */
  before: FormContent;
}

/** Milliseconds in which the next step may follow one that is done. */
const NEXT_STEP = 1500;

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
  private readonly server = inject(Server);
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
  protected readonly correcting = deed(updateNotesForEvent, () => this.patient, {
    of: ({ eventAscnNo, conceptCode }) => [eventAscnNo, conceptCode],
  });
  /** The event whose form went out last. */
  private corrected = '';
  /** The keys of the orders that the user acknowledges. */
  private readonly acknowledged = new Set<string>();
  /** For the next try, by event or step. */
  private readonly filled = new Map<Key, Unsaved>();

  private isActing = false;
  /** It is in nobody's hands here, and the user has not done that. */
  private isGone = false;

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
      () => this.filled.size > 0 && !this.isUnclear,
      () => this.patient,
    );
  }

  ngOnInit(): void {
    this.take(this.patientData);
  }

  /** Colleagues may work on the same task. */
  private follow(): void {
    const task = this.taskIn(this.resource.rawTaskList);
    if (task && task !== this.listed) this.take(task);
    if (task) this.isGone = false;
    else setTimeout(() => (this.isGone = !this.taskIn(this.resource.rawTaskList)), NEXT_STEP);
  }

  /** The task as it stands now: in the same hands, or in others to which its next step has gone. */
  private taskIn(list: readonly TeamTask[]): TeamTask | undefined {
    const { taskId, assignedTo } = this.listed;
    const tasks = list.filter((known) => sameKey(known.taskId, taskId));
    return tasks.find((known) => sameKey(known.assignedTo, assignedTo)) ?? tasks[0];
  }

  private take(task: TeamTask): void {
    this.listed = task;
    this.patientData = structuredClone(task);
    completeOwnStep(this.patientData);
  }

  /** The list is not this page's alone: its answer counts, too, once the user has left. */
  private loadTasks(options: AskOptions): Promise<TeamTask[] | undefined> {
    return loadTeamTasks(this.resource, () => this.server.ask(getTeamTasks, {}, options));
  }

  /** Nobody knows yet what came of the last save. */
  protected get isUnclear(): boolean {
    return this.changing.isUnclear || this.correcting.isUnclear;
  }

  /** The news of the user's own change may come before its answer. */
  protected get isOver(): boolean {
    return this.isGone && !this.isActing && !this.isUnclear;
  }

  protected get unsaved(): FormEntry[] {
    return this.isActing || this.isUnclear ? [] : [...this.filled.values()].map(({ entry }) => entry);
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

  protected editForm(event: TaskEvent & { noteContent: FormContent }): Promise<void> {
    const key = this.keyOf(event);
    return this.act(() => this.correct(key, event));
  }

  private async correct(
    key: string,
    event: TaskEvent & { noteContent: FormContent },
    isAnew = false,
  ): Promise<void> {
    const { conceptText: label, noteCode, noteContent } = event;
    const { conceptCode: id = this.patientData.conceptCode ?? '' } = event;
    if (await this.fill(key, { id, label, noteCode, noteContent }, isAnew)) await this.saveForm(key);
  }

  /** The whole form goes out, and would take back what a colleague has corrected meanwhile. */
  private async saveForm(key: string): Promise<void> {
    const { entry, before } = this.filled.get(key)!;
    // The server need not have told of it.
    const tasks = await this.loadTasks({ busy: 'show_loading_msg' });
    if (!tasks) return;
    const events = this.taskIn(tasks)?.taskDetails?.events ?? [];
    const newest = events.find((event) => eventKey(event, events) === key);
    if (newest && hasForm(newest) && ![before, entry.noteContent].some(isLike(newest.noteContent))) {
      const keepsOwn = await this.choosesOwn(newest);
      if (keepsOwn === undefined) return;
      if (!keepsOwn) {
        this.correcting.forget();
        return this.correct(key, newest, true);
      }
    }
    this.corrected = key;
    const form = withNulls(entry.noteContent);
    const eventAscnNo = this.patientData.taskGroupDetail?.v_event_ascn_no;
    const saved = await this.correcting.do({ conceptCode: entry.id!, eventAscnNo, form });
    if (saved.end === 'done') this.takeForm(key, withoutNulls(saved.sent.form) as FormContent);
  }

  private choosesOwn({ conceptText: title }: TaskEvent): Promise<boolean | undefined> {
    return this.dialogs.ask({
      about: this.patient,
      title,
      message: this.resource.label('form_changed_tV'),
      buttons: [
        { text: this.resource.label('newest_form_tV'), value: false },
        { text: this.resource.label('own_form_tV'), value: true },
      ],
    });
  }

  /** Keeps a saved form with the task: the server need not tell of it. */
  private takeForm(key: string, form: FormContent): void {
    if (isLike(form)(this.filled.get(key)!.entry.noteContent)) this.filled.delete(key);
    const { events = [] } = this.listed.taskDetails ?? {};
    const event = events.find((known) => eventKey(known, events) === key);
    if (event) event.noteContent = form;
    this.take(this.listed);
  }

  /** Has a copy of a form filled. It goes on with what was filled, but not saved, before, or begins anew. */
  private async fill(key: Key, entry: FormEntry, isAnew = false): Promise<FilledFormResult | undefined> {
    const known = (!isAnew && this.filled.get(key)) || { entry, before: entry.noteContent };
    const result = await this.opener.modal('ClinicalForms', {
      concept: [structuredClone(known.entry)],
      patient: this.patient && this.patientData,
    });
    if (result) this.filled.set(key, { ...known, entry: result.data[0]! });
    return result;
  }

  // The status

  protected newActionTask(wish: StatusWish, step: TaskStep, block: StepBlock): Promise<void> {
    return this.act(() => this.moveOn(wish, step, block));
  }

  /** The same goes out again, where no answer came. */
  protected tryAgain(): Promise<void> {
    return this.act(() => (this.changing.isUnclear ? this.updateTask() : this.saveForm(this.corrected)));
  }

  /** One thing at a time. */
  private async act(work: () => Promise<void>): Promise<void> {
    if (this.isActing) return;
    this.isActing = true;
    await work().finally(() => (this.isActing = false));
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

  private async updateTask(update?: TaskStatusUpdate, block?: StepBlock): Promise<void> {
    const { end } = await this.changing.do(update);
    if (end === 'done') await this.close();
    if (end !== 'refused') return;
    block?.close();
    // A colleague may have been faster.
    await this.loadTasks({ tell: 'log' });
  }

  protected isAcknowledged(event: TaskEvent): boolean {
    return this.acknowledged.has(this.keyOf(event));
  }

  protected acknowledge(event: TaskEvent, isSeen: boolean): void {
    if (isSeen) this.acknowledged.add(this.keyOf(event));
    else this.acknowledged.delete(this.keyOf(event));
  }
}

const isLike = (form: FormContent) => (other: FormContent) =>
  answersIn([{ noteContent: form }]) === answersIn([{ noteContent: other }]);
