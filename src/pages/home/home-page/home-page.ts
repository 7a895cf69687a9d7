import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton, IonContent, IonIcon, IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { cashOutline, chevronDown, logOutOutline } from 'ionicons/icons';
import { CashCounterCheck } from '../../../flows/cash-counter-check';
import { Opener } from '../../../app/pages';
import { SignOut } from '../../../flows/sign-out';
import { GeneralService } from '../../../core/state/general-service';
import { FacilityChange } from '../../../flows/facility-change';
import { HandOff } from '../../../flows/hand-off';
import { LocalPicklistTranslatePipe } from '../../../core/texts/local-picklist-translate.pipe';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import type { Facility } from '../../../core/state/types';
import { BlockApp } from '../../../widgets/block-app';
import { ListState, type LoadState } from '../../../widgets/list-state';
import { PageHeader } from '../../../widgets/page-header';
import { iconOf } from './function-icons';

addIcons({ cashOutline, chevronDown, logOutOutline });

/** Where the user works, and the functions that they may start there. */
@Component({
  selector: 'page-home-page',
  imports: [
    BlockApp,
    IonButton,
    IonContent,
    IonIcon,
    ListState,
    LocalPicklistTranslatePipe,
    PageHeader,
    TranslatePipe,
  ],
  templateUrl: './home-page.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './home-page.css',
})
export class HomePage {
  protected readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  protected readonly cashCounterCheck = inject(CashCounterCheck);
  private readonly facilityChange = inject(FacilityChange);
  private readonly handOff = inject(HandOff);
  private readonly signOut = inject(SignOut);
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);

  protected readonly iconOf = iconOf;

  /** How the catalogue stands, of which the tiles are made. */
  protected get state(): LoadState {
    return this.generalService.catalogueState;
  }

  protected get localSelectedFacility() {
    return this.resource.selectedFacility?.facilityLocalName?.names;
  }

  ionViewDidEnter(): void {
    void this.cashCounterCheck.home(true);
  }

  ionViewWillLeave(): void {
    void this.cashCounterCheck.home(false);
  }

  protected loadTiles(): void {
    void this.generalService.getUserCatalogs();
  }

  protected logInToCounter(): void {
    void this.cashCounterCheck.runForUser();
  }

  protected async selectFacility(): Promise<void> {
    const { facilities: fArray, selectedFacility } = this.resource;
    const params = { fArray, fId: selectedFacility?.fId };
    const facility = await this.opener.modal('SelectFacility', params);
    if (facility) await this.facilityChange.use(facility as Facility);
  }

  protected open(code: string): void {
    void this.handOff.open(this.nav, code);
  }

  protected logout(): void {
    void this.signOut.run();
  }
}
