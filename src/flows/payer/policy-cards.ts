import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type OnInit,
} from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add, trashOutline } from 'ionicons/icons';
import { Resource } from '../../core/state/resource';
import type { Key } from '../../core/state/types';
import { oneLine } from '../../core/texts/one-line';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FORM } from '../../widgets/form';
import { Form } from '../../widgets/form/form';
import type { PayerHost } from './hosts';
import { isComplete, type PolicyCard } from './policies';
import { PolicyFields } from './policy-fields';

addIcons({ add, trashOutline });

/**
 * A patient's insurance policies: one is open to be filled in, each other one stands in a line. They are written into
 * `policies`. `check()` tells whether all are complete; else it leads to what is missing.
 */
@Component({
  selector: 'app-policy-cards',
  imports: [FORM, IonButton, IonIcon, PolicyFields, TranslatePipe],
  templateUrl: './policy-cards.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './policy-cards.css',
})
export class PolicyCards implements OnInit {
  private readonly resource = inject(Resource);

  @Input({ required: true }) host!: PayerHost;
  @Input({ required: true }) policies!: PolicyCard[];
  /** The code of the group that bills the insurers. */
  @Input() billingGroup?: string;
  /** A known patient, whose insurer may offer policies of their own. */
  @Input() patientId?: Key;
  /** Asked before a policy is opened, added or removed: a payment may have begun. */
  @Input() mayChange: () => Promise<boolean> = async () => true;
  /** The policies are no longer those that were checked. */
  @Output() readonly changed = new EventEmitter<void>();
  @ViewChild(Form) private readonly form!: Form;

  shown?: PolicyCard;

  ngOnInit(): void {
    this.shown = this.policies.find((card) => !isComplete(card, this.host));
  }

  async open(card: PolicyCard): Promise<void> {
    if (!(await this.mayChange())) return;
    this.shown = card;
    this.changed.emit();
  }

  async add(): Promise<void> {
    const card = {};
    if (!(await this.mayChange())) return;
    this.policies.push(card);
    this.shown = card;
    this.changed.emit();
  }

  /** There is always one: the last is emptied instead. */
  async remove(card: PolicyCard): Promise<void> {
    if (!(await this.mayChange())) return;
    this.policies.splice(this.policies.indexOf(card), 1, ...(this.policies.length > 1 ? [] : [{}]));
    if (this.shown === card || this.policies.length === 1) this.shown = this.policies[0];
    this.changed.emit();
  }

  check(): boolean {
    // The open one first: it is what the user looks at.
    if (!this.form.check()) return false;
    this.shown = this.policies.find((card) => !isComplete(card, this.host));
    if (this.shown) setTimeout(() => this.form.check());
    return !this.shown;
  }

  lineOf({ payer, payerGroup, policy, policyNo }: PolicyCard): string {
    const line = oneLine([(payer ?? payerGroup)?.desc, policy?.policyName, policyNo]);
    return line || this.resource.label('empty_policy_payer');
  }
}
