import { FormsModule } from '@angular/forms';
import {
  IonButton,
  IonContent,
  IonFooter,
  IonIcon,
  IonInput,
  IonItem,
  IonLabel,
  IonList,
  IonSegment,
  IonSegmentButton,
} from '@ionic/angular';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { DateField, DigitsField, RuledField } from './fields';
import { ListState } from './list-state';
import { PageHeader } from './page-header';

/** What most pages are made of. A page only carries the pieces that its template uses. */
export const PAGE = [
  IonButton,
  IonContent,
  IonFooter,
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  ListState,
  PageHeader,
  TranslatePipe,
] as const;

/** What the user fills in. */
export const FORM = [
  DateField,
  DigitsField,
  FormsModule,
  IonInput,
  IonSegment,
  IonSegmentButton,
  RuledField,
] as const;
