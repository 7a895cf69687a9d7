import { Directive, Input } from '@angular/core';
import type { Signup } from './signup';

/** A part of the form. It writes into the patient's `signup`, which belongs to the page. */
@Directive()
export abstract class SignupBlock {
  @Input({ required: true }) signup!: Signup;
  /** What a known patient's record held when the form opened. */
  @Input() before?: Signup;

  /**
   * A new phone number must not wait for a passport: an old record needs no more than it had, unless its patient
   * has become a citizen, or stopped being one.
   */
  needs(field: Exclude<keyof Signup, 'names' | 'towns'>): boolean {
    if (this.before?.citizen !== this.signup.citizen) return true;
    const held = this.before[field];
    return !!(typeof held === 'object' ? held?.desc || held?.code : held);
  }
}
