import { Component } from '@angular/core';

@Component({ selector: 'page-patient-details', template: 'PatientDetailsPage' })
export class PatientDetailsPage {}
