import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { addIcons } from 'ionicons';
import { cameraOutline, documentTextOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { Dialogs } from '../../../core/screen/dialogs';
import { Pictures } from '../../../core/screen/pictures';
import { Resource } from '../../../core/state/resource';
import { pageServer } from '../../../core/server/server';
import { PLACEHOLDER_PHOTO } from '../../../core/state/signed-in-user';
import type { PatientInfo } from '../../../core/records/patient';
import { fileOf, type PictureSource } from '../../../platform/camera';
import type { LoadState } from '../../../widgets/list-state';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';
import { PatientCard } from '../../../widgets/patient-card';
import { getDocuments, getPatientPhoto, uploadPhoto, type PatientDocument } from '../document-calls';
import { dateLine, numberLine } from './document-texts';

addIcons({ cameraOutline, documentTextOutline });

const PHOTO_NAME = 'random.png';

/** A patient's photo, or their documents. */
@Component({
  selector: 'page-patient-attachment',
  imports: [PAGE, ModalHeader, PatientCard],
  templateUrl: './patient-attachment.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './patient-attachment.css',
})
export class PatientAttachment implements OnInit {
  protected readonly dismiss = closer();
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly pictures = inject(Pictures);
  private readonly opener = inject(Opener);

  action!: 'PHOTO' | 'DOC';
  patientData!: PatientInfo;

  protected imageSrc = PLACEHOLDER_PHOTO;
  protected attachmentArr: PatientDocument[] = [];
  protected listState: LoadState = 'busy';
  protected readonly numberLine = numberLine;
  protected readonly dateLine = dateLine;

  ngOnInit(): void {
    void this.getPatientImage();
    void this.getUploadedDocs();
  }

  protected async getPatientImage(): Promise<void> {
    const { patientId } = this.patientData;
    const reply = await this.server.ask(getPatientPhoto, { patientId }, { tell: 'log' });
    if (reply) this.imageSrc = reply.data || PLACEHOLDER_PHOTO;
  }

  protected showNoPhoto(): void {
    this.imageSrc = PLACEHOLDER_PHOTO;
  }

  protected async getUploadedDocs(): Promise<void> {
    const { patientId } = this.patientData;
    this.listState = 'busy';
    const reply = await this.server.ask(getDocuments, { patientId }, { tell: 'log' });
    this.attachmentArr = reply?.data ?? [];
    this.listState = reply ? 'ready' : 'failed';
  }

  protected async uploadPhoto(): Promise<void> {
    const source = await this.pictures.askSource(
      'update_photo_pAt',
      'Camera_update_photo_pAt',
      'Gallery_update_photo_pAt',
    );
    if (source) await this.pickImage(source);
  }

  protected async pickImage(source: PictureSource): Promise<void> {
    const picture = await this.pictures.take({
      source,
      width: 500,
      height: 500,
      format: 'png',
      edit: true,
      front: true,
    });
    if (picture) await this.uploadPatPhoto(picture);
  }

  protected async uploadPatPhoto(picture: string): Promise<void> {
    const before = this.imageSrc;
    this.imageSrc = picture;
    const fields = async () => ({
      filename: PHOTO_NAME,
      patientId: String(this.patientData.patientId),
      upload: await fileOf(picture),
    });
    const { end } = await this.server.saveFile(uploadPhoto, fields, PHOTO_NAME, {
      busy: 'uploding_photo_pAt',
      failed: 'Error_in_upload_photo_pAt',
    });
    if (end === 'done') return this.dismiss();
    this.imageSrc = before;
    // The photo may have arrived although the answer got lost.
    await this.getPatientImage();
  }

  protected async uploadDoc(): Promise<void> {
    const choice = await this.dialogs.ask<1 | 2>({
      about: this.patientData,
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
}
