import { Component } from '@angular/core';

@Component({ selector: 'page-version-check', template: 'VersionCheckPage' })
export class VersionCheckPage {}
