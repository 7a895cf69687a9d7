import { Component } from '@angular/core';

@Component({ selector: 'page-select-cash-counter', template: 'SelectCashCounter' })
export class SelectCashCounter {}
