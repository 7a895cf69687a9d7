import { Component } from '@angular/core';

@Component({ selector: 'page-patient-attachment', template: 'PatientAttachment' })
export class PatientAttachment {}
