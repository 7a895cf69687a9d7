import { Component, inject } from '@angular/core';
import { IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList, IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { logOutOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { SignOut } from '../../../app/sign-out';
import { openingOf, takeHandOff, type Opening } from '../../../core/hand-off';
import { LocalPicklistTranslatePipe } from '../../../core/pipes/local-picklist-translate.pipe';
import { TranslatePipe } from '../../../core/pipes/translate.pipe';
import { Resource } from '../../../core/resource';
import type { HomeConcept } from '../../../core/types';
import { PageHeader } from '../../../widgets/page-header';

addIcons({ logOutOutline });

/** The functions that the user may start at the chosen facility. */
@Component({
  selector: 'page-home-page',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    LocalPicklistTranslatePipe,
    PageHeader,
    TranslatePipe,
  ],
  templateUrl: './home-page.html',
})
export class HomePage {
  readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);
  private readonly signOut = inject(SignOut);

  ionViewWillEnter(): void {
    const opening = takeHandOff(this.resource);
    if (opening) void this.show(opening);
  }

  checkPrerequisites(concept: HomeConcept): void {
    this.open(concept.concept_id);
  }

  open(code: string): void {
    if (!code) return;
    const opening = openingOf(code);
    if (opening) void this.show(opening);
    else this.resource.showError(this.resource.label('N_A_home'));
  }

  logout(): void {
    void this.signOut.run();
  }

  private show({ page, params }: Opening): Promise<void> {
    return this.opener.push(this.nav, page, params);
  }
}
