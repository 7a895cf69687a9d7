import { Component } from '@angular/core';

@Component({ selector: 'page-search-clinic', template: 'SearchClinic' })
export class SearchClinic {}
