import { Pipe, inject, type PipeTransform } from '@angular/core';
import { Resource } from '../state/resource';
import { amountText } from './money';

/** An amount with its currency: "QAR 250.50", out of whole hundredths or a text that is finished. */
@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  private readonly currency = inject(Resource).currency;

  transform(amount: number | string | null | undefined): string {
    return `${this.currency}\u00a0${typeof amount === 'number' ? amountText(amount) : (amount ?? '')}`;
  }
}
