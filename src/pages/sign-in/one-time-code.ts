import { Injectable, inject } from '@angular/core';
import type { Save } from '../../core/server/call';
import { Dialogs } from '../../core/screen/dialogs';
import { Resource } from '../../core/state/resource';
import { Server } from '../../core/server/server';
import type { Mobile } from './sign-in-calls';

@Injectable({ providedIn: 'root' })
export class OneTimeCode {
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly dialogs = inject(Dialogs);

  /** Has a code sent to a mobile number; true when it is on its way, which the user is told. */
  async send<Body extends Mobile>(call: Save<Body, unknown>, body: Body): Promise<boolean> {
    const { end } = await this.server.fulfil(this.server.wish(call, body), { busy: 'please_wait_sign' });
    if (end !== 'done') return false;
    const sent = this.resource.label('otp_has_been_success_sign');
    // The two marks keep the number in one piece within Arabic.
    void this.dialogs.toast(`${sent}\u2066${body.countryCode}-${body.mobile}\u2069`);
    return true;
  }
}
