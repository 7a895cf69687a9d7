import { Component } from '@angular/core';

@Component({ selector: 'page-country-code', template: 'CountryCode' })
export class CountryCode {}
