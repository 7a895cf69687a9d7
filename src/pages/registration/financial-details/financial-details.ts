import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import {
  getRegistrationCharge,
  savePatient,
  type NewPatient,
  type PatientBody,
} from '../../../core/records/patient-calls';
import { fullName, type Person } from '../../../core/records/patient';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { NextStep } from '../../../core/state/types';
import { roundTotal } from '../../../core/texts/money';
import { PAYMENT, REGISTRATION, takePayment } from '../../../flows/payment';
import { registrationResult } from '../../../flows/registered';
import type { LoadState } from '../../../widgets/list-state';
import { PAGE } from '../../../widgets/page';
import { PatientCard } from '../../../widgets/patient-card';
import { StepHeading } from '../../../widgets/step-heading';

/** Takes what a registration costs, and registers the patient whose record is complete. */
@Component({
  selector: 'page-financialDetails',
  imports: [PAGE, PAYMENT, PatientCard, StepHeading],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './financial-details.html',
})
export class FinancialDetails implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly openResult = registrationResult();

  /** The new patient's record. */
  patientData!: PatientBody;
  /** What the patient is registered for. */
  next?: NextStep | null;

  /** What the patient pays; nothing until the hospital has said so. */
  protected charge?: string;
  protected state: LoadState = 'busy';

  protected readonly payment = takePayment(REGISTRATION, {
    call: savePatient,
    body: () => ({ ...this.patientData, facilityId: this.resource.facilityId }),
    amount: () => this.charge,
    payer: () => this.patient,
    repeats: 'allowed',
    busy: 'registering_patient_reg',
    done: ({ data }) => this.openResult({ ...this.patient, ...data } as NewPatient, this.next),
  });

  ngOnInit(): void {
    void this.getRegCharges();
  }

  /** The new patient as cards and payments know them. */
  protected get patient(): Person {
    const { gender, dob, mobile } = this.patientData;
    return { patientName: fullName(this.patientData), gender, dob, mobile };
  }

  protected async getRegCharges(): Promise<void> {
    this.state = 'busy';
    const { billingGroup = '' } = this.patientData;
    const { facilityId } = this.resource;
    const reply = await this.server.ask(getRegistrationCharge, { facilityId, billingGroup });
    this.state = 'failed';
    // Without an amount to pay, the registration is free.
    if (reply?.data) this.charge = roundTotal(reply.data.payableAmount);
  }
}
