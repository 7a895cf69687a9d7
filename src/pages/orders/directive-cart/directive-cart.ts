import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonToggle } from '@ionic/angular';
import { Opener } from '../../../app/pages';
import { hasForm } from '../../../core/forms/form-record';
import { resultOf } from '../../../core/forms/submit';
import type { OrderConcept, OrderDirective } from '../../../core/records/order';
import type { PatientInfo } from '../../../core/records/patient';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { localName } from '../../../core/texts/labels';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';
import { duplicateFinder } from '../duplicates';
import { filledOf, mustBeFilled } from '../forms';
import { OrderRow } from '../order-row';

/** What was chosen from one directive, for a last look before it is ordered. It works on the opener's own records. */
@Component({
  selector: 'page-directiveCart',
  imports: [IonToggle, ModalHeader, OrderRow, PAGE],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './directive-cart.html',
  styles: `
    ion-toggle {
      align-self: center;
      margin-inline-start: auto;
    }
  `,
})
export class DirectiveCart implements OnInit {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly findEarlier = duplicateFinder();
  readonly close = closer<OrderDirective>();

  directives!: OrderDirective;
  /** The visit that is ordered for. */
  patient!: { patientId: Key; encounterId: Key; patientInfo?: PatientInfo };
  /** Whether earlier orders are looked for; the directive says so where this is left out. */
  checkDuplicate?: boolean;

  protected isChecking = false;

  ngOnInit(): void {
    void this.check();
  }

  protected get title(): string {
    const { name, localName: names } = this.directives;
    return localName(name, names, this.resource.lang);
  }

  protected get isPrescription(): boolean {
    return this.directives.directiveControls.isPrescription === 'Y';
  }

  protected get chosen(): OrderConcept[] {
    return this.directives.concepts.filter(({ selected }) => selected);
  }

  protected get withForms(): OrderConcept[] {
    return this.chosen.filter(hasForm);
  }

  protected get hasMandatoryForm(): boolean {
    return this.chosen.some(mustBeFilled);
  }

  private async check(): Promise<void> {
    const { checkDuplicate = this.directives.directiveControls.duplicateCheck === 'Y', chosen } = this;
    if (!checkDuplicate || !chosen.length) return;
    this.isChecking = true;
    await this.findEarlier(this.patient, this.directives, chosen);
    this.isChecking = false;
  }

  protected setUrgent(concept: OrderConcept, isUrgent: boolean): void {
    concept.priority = isUrgent;
    concept.flagType = isUrgent ? 'U' : 'R';
  }

  /** Fills copies of the forms, so that closing them changes nothing. */
  protected async fill(concepts: OrderConcept[]): Promise<void> {
    const forms = concepts.filter(hasForm);
    const filled = await this.opener.modal('ClinicalForms', {
      concept: structuredClone(forms),
      patient: this.patient,
    });
    if (!filled?.data.length) return;
    // Of several forms, the page tells the outcomes of the first alone.
    for (const [at, form] of filled.data.entries()) Object.assign(forms[at]!, filledOf(resultOf([form])));
    // Another start date may meet another order.
    await this.check();
  }

  /** Hands the directive back with what is left of the choice. */
  protected placeOrder(): Promise<void> {
    return this.close({ ...this.directives, concepts: this.chosen });
  }
}
