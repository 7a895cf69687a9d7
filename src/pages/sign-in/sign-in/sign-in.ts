import { Component } from '@angular/core';

@Component({ selector: 'page-sign-in', template: 'SignIn' })
export class SignIn {}
