import { Component } from '@angular/core';

@Component({ selector: 'page-reset-pin', template: 'ResetPin' })
export class ResetPin {}
