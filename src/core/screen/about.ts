import { ageOf } from '../texts/dates';
import type { PatientInfo } from '../records/patient';

/** Whom a menu, a question or a list is about. A visit, an appointment or a bill with its patient's name serves too. */
export type About = Partial<PatientInfo> & {
  /** What more tells it from others, such as the clinic and time of a visit. */
  detail?: string;
};

/** Some pages hand on an age and a sex, others the birth date and gender of the patient index. */
export function ageAndSex({ dob, age = dob && ageOf(dob), gender, sex = gender }: About): string {
  return [age, sex].filter(Boolean).join(', ');
}

/** The card of a patient at the head of a menu or question. Plain elements, as alerts take no components. */
export function aboutCard(about: About): HTMLElement {
  const card = make('div', 'about');
  const who = make('div');
  who.append(make('bdi', 'row-name', about.patientName), ' ', make('bdi', 'row-age', ageAndSex(about)));
  card.append(who);
  if (about.patientId) card.append(make('span', 'chip ltr', String(about.patientId)));
  if (about.detail) card.append(make('bdi', 'soft', about.detail));
  return card;
}

function make(name: string, className = '', text = ''): HTMLElement {
  return Object.assign(document.createElement(name), { className, textContent: text });
}
