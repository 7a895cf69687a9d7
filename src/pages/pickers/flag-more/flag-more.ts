import { Component } from '@angular/core';

@Component({ selector: 'page-flag-more', template: 'FlagMore' })
export class FlagMore {}
