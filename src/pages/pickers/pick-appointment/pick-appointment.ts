import { Component } from '@angular/core';

@Component({ selector: 'page-pick-appointment', template: 'PickAppointment' })
export class PickAppointment {}
