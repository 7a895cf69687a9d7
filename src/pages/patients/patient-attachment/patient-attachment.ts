import { Component, inject, type OnInit } from '@angular/core';
import {
  IonButton,
  IonContent,
  IonFooter,
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  ModalController,
} from '@ionic/angular';
import { addIcons } from 'ionicons';
import { cameraOutline, documentTextOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { Dialogs } from '../../../core/dialogs';
import { TranslatePipe } from '../../../core/pipes/translate.pipe';
import { Resource } from '../../../core/resource';
import { Server } from '../../../core/server';
import type { PatientInfo } from '../../../core/types';
import { camera, fileOf, type PictureSource } from '../../../platform/camera';
import { ListState, type LoadState } from '../../../widgets/list-state';
import { ModalHeader } from '../../../widgets/modal-header';
import { PatientCard } from '../../../widgets/patient-card';
import { getDocuments, getPatientPhoto, uploadPhoto, type PatientDocument } from '../document-calls';
import { dateLine, numberLine } from './document-texts';

const NO_PHOTO = 'assets/img/user.png';
const PHOTO_NAME = 'random.png';

/** A patient's photo, or his documents. */
@Component({
  selector: 'page-patient-attachment',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    ListState,
    ModalHeader,
    PatientCard,
    TranslatePipe,
  ],
  templateUrl: './patient-attachment.html',
  styleUrl: './patient-attachment.css',
})
export class PatientAttachment implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private readonly modals = inject(ModalController);

  action: 'PHOTO' | 'DOC' = 'PHOTO';
  patientData!: PatientInfo;

  imageSrc = NO_PHOTO;
  attachmentArr: PatientDocument[] = [];
  listState: LoadState = 'busy';
  readonly numberLine = numberLine;
  readonly dateLine = dateLine;

  constructor() {
    addIcons({ cameraOutline, documentTextOutline });
  }

  ngOnInit(): void {
    void (this.action === 'PHOTO' ? this.getPatientImage() : this.getUploadedDocs());
  }

  async getPatientImage(): Promise<void> {
    const { patientId } = this.patientData;
    const reply = await this.server.ask(getPatientPhoto, { patientId }, { tell: 'log' });
    this.imageSrc = reply?.data || NO_PHOTO;
  }

  showNoPhoto(): void {
    this.imageSrc = NO_PHOTO;
  }

  async getUploadedDocs(): Promise<void> {
    const { patientId } = this.patientData;
    this.listState = 'busy';
    const reply = await this.server.ask(getDocuments, { patientId }, { tell: 'log' });
    this.attachmentArr = reply?.data ?? [];
    this.listState = reply ? 'ready' : 'failed';
  }

  async uploadPhoto(): Promise<void> {
    const source = await this.dialogs.ask<PictureSource>({
      title: this.resource.label('update_photo_pAt'),
      buttons: [
        { text: this.resource.label('Camera_update_photo_pAt'), value: 'camera' },
        { text: this.resource.label('Gallery_update_photo_pAt'), value: 'library' },
      ],
    });
    if (source) await this.pickImage(source);
  }

  async pickImage(source: PictureSource): Promise<void> {
    const picture = await camera.take({
      source,
      width: 500,
      height: 500,
      format: 'png',
      edit: true,
      front: true,
    });
    if (picture) await this.uploadPatPhoto(picture);
  }

  /** The old photo stays on the screen: only the server can say that there is a new one. */
  async uploadPatPhoto(picture: string): Promise<void> {
    const fields = {
      filename: PHOTO_NAME,
      patientId: String(this.patientData.patientId),
      upload: await fileOf(picture),
    };
    const reply = await this.server.saveFile(uploadPhoto, fields, PHOTO_NAME, {
      busy: 'uploding_photo_pAt',
      failed: 'Error_in_upload_photo_pAt',
    });
    if (reply) await this.dismiss();
  }

  async uploadDoc(): Promise<void> {
    const choice = await this.dialogs.ask({
      title: this.resource.label('File_type_alrt_title_pAt'),
      message: this.resource.label('File_type_alrt_msg_pAt'),
      buttons: [
        { text: this.resource.label('File_type_alrt_but_pAt'), value: 1 },
        { text: this.resource.label('Photo_type_alrt_but_pAt'), value: 2 },
      ],
    });
    if (!choice) return;
    await this.opener.modal('Scan', { choice, patient: this.patientData });
    await this.getUploadedDocs();
  }

  async dismiss(): Promise<void> {
    await this.modals.dismiss();
  }
}
