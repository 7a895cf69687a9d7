import { IonButton, IonContent, IonFooter, IonIcon, IonItem, IonLabel, IonList } from '@ionic/angular';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { ListState } from './list-state';
import { Outdated } from './outdated';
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
  Outdated,
  PageHeader,
  TranslatePipe,
] as const;
