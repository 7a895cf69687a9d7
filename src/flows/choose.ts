import { inject } from '@angular/core';
import { Opener } from '../app/pages';
import type { Choosing } from '../widgets/chooser';

/** Opens the list; `null` stands for a choice that was taken back, nothing for a list that was closed. */
interface ChooseOne {
  <Row>(choosing: Choosing<Row> & { none?: undefined }): Promise<Row | undefined>;
  <Row>(choosing: Choosing<Row>): Promise<Row | null | undefined>;
}

/**
 * Gives a page its way to let the user choose one of many: `choose = chooser()`, then
 *
 *     const bank = await this.choose({ title, rows: banks, reads: (bank) => ({ text: bank.name }), chosen: this.bank });
 *
 * The list rises from below the screen. `rows` may also be a function that loads them. An optional choice names
 * with `none` the row that takes it back ("No title"); tapping it gives `null`.
 */
export function chooser(): ChooseOne {
  const opener = inject(Opener);
  return <Row>(choosing: Choosing<Row>) =>
    opener.modal('Choose', { choosing: choosing as unknown as Choosing<never> }) as Promise<never>;
}
