import { Component } from '@angular/core';

@Component({ selector: 'page-search', template: 'Search' })
export class Search {}
