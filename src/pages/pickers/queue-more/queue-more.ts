import { Component } from '@angular/core';

@Component({ selector: 'page-queue-more', template: 'QueueMore' })
export class QueueMore {}
