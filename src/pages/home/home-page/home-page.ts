import { Component, inject, type OnInit } from '@angular/core';
import { IonButton, IonContent, IonIcon, IonList, IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { cashOutline, chevronDown, logOutOutline } from 'ionicons/icons';
import { CashCounterCheck } from '../../../flows/cash-counter-check';
import { Opener } from '../../../app/pages';
import { SignOut } from '../../../flows/sign-out';
import { GeneralService } from '../../../core/state/general-service';
import { openingOf, takeHandOff, type Opening } from '../../../flows/hand-off';
import { LocalPicklistTranslatePipe } from '../../../core/texts/local-picklist-translate.pipe';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import { sameKey } from '../../../core/server/same-key';
import type { Facility, HomeConcept } from '../../../core/state/types';
import { store } from '../../../platform/store';
import { BlockApp } from '../../../widgets/block-app';
import { ListState, type LoadState } from '../../../widgets/list-state';
import { PageHeader } from '../../../widgets/page-header';
import { iconOf } from './function-icons';

addIcons({ cashOutline, chevronDown, logOutOutline });

/** Where the user works, and the functions that he may start there. */
@Component({
  selector: 'page-home-page',
  imports: [
    BlockApp,
    IonButton,
    IonContent,
    IonIcon,
    IonList,
    ListState,
    LocalPicklistTranslatePipe,
    PageHeader,
    TranslatePipe,
  ],
  templateUrl: './home-page.html',
  styleUrl: './home-page.css',
})
export class HomePage implements OnInit {
  readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  private readonly cashCounterCheck = inject(CashCounterCheck);
  private readonly signOut = inject(SignOut);
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);

  readonly iconOf = iconOf;
  /** True while the page finds out how the user stands with the cash counters. */
  counterBusy = true;

  /** How the catalogue stands, of which the tiles are made. */
  get state(): LoadState {
    return this.generalService.catalogueState;
  }

  get localSelectedFacility() {
    return this.resource.selectedFacility?.facilityLocalName?.names;
  }

  async ngOnInit(): Promise<void> {
    const user = this.resource.resourceId;
    const [recent, terminalId] = await Promise.all([
      store.getJson<{ facility?: Facility }[]>(`${user}_RS_CLI`),
      store.get(`${user}_INITSOURCE`),
    ]);
    if (terminalId) this.resource.initiatedSource = terminalId;
    const last = Array.isArray(recent) ? recent[0]?.facility?.fId : undefined;
    const facility = this.resource.facilities.find(({ fId }) => sameKey(fId, last));
    if (facility && !sameKey(last, this.resource.selectedFacility?.fId)) this.useFacility(facility);
    else void this.getCashCounter();
    this.resource.checkLocation();
  }

  ionViewWillEnter(): void {
    const opening = takeHandOff(this.resource);
    if (opening) void this.show(opening);
  }

  loadTiles(): void {
    void this.generalService.getUserCatalogs();
  }

  async getCashCounter(): Promise<void> {
    this.counterBusy = true;
    await this.cashCounterCheck.run();
    this.counterBusy = false;
  }

  logInToCounter(): void {
    void this.cashCounterCheck.runForUser();
  }

  async selectFacility(event: Event): Promise<void> {
    const { facilities: fArray, selectedFacility } = this.resource;
    const params = { fArray, fId: selectedFacility?.fId };
    const facility = await this.opener.popover<Facility>('SelectFacility', params, { event });
    if (!facility) return;
    this.useFacility(facility);
    this.resource.checkLocation();
  }

  /** Works at a facility from now on, with what that brings: functions, settings and cash counters. */
  private useFacility(facility: Facility): void {
    this.resource.selectedFacility = facility;
    this.resource.cashCounter = undefined;
    void this.generalService.getConceptsForGroup('HOMEPAGE');
    void this.generalService.getAlternativeLan();
    void this.getCashCounter();
  }

  async checkPrerequisites({ concept_id, concept_controls }: HomeConcept): Promise<void> {
    const needsLogin = concept_controls?.prerequisites?.requireCashCounterLogin;
    if (!needsLogin || (await this.cashCounterCheck.require())) this.open(concept_id);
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
