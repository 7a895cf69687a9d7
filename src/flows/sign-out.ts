import { Injectable, inject } from '@angular/core';
import { mayLeave } from '../core/screen/leaving';
import { GeneralService } from '../core/state/general-service';
import { Resource } from '../core/state/resource';
import { forgetUser } from '../core/state/signed-in-user';
import { Opener } from '../app/pages';

/** Ends a user's work on this phone, from whatever page. */
@Injectable({ providedIn: 'root' })
export class SignOut {
  private readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  private readonly opener = inject(Opener);

  async run(): Promise<void> {
    // A page of another tab may still hold money that a patient has paid.
    if (!(await mayLeave(document.body, 'away'))) return;
    await this.opener.setRoot('SignIn');
    forgetUser(this.resource);
    // Last: a catalogue that arrives while the pages close would set it again.
    this.generalService.setToStorage = false;
  }
}
