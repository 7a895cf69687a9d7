import { Component } from '@angular/core';

@Component({ selector: 'page-home-page', template: 'HomePage' })
export class HomePage {}
