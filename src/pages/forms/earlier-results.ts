import { Injectable } from '@angular/core';
import { getReportsForForms } from '../../core/forms/form-calls';
import type { Section } from '../../core/forms/form-record';
import { pageServer } from '../../core/server/server';
import type { Key } from '../../core/state/types';
import type { LoadState } from '../../widgets/list-state';

/** Looks up the patient's earlier results for the sections of a page that show them. */
@Injectable()
export class EarlierResults {
  private readonly server = pageServer();
  private readonly states = new Map<Section, LoadState>();
  private count = 0;
  /** Without one, there is nothing to look up. */
  patientId?: Key;

  /** Nothing for a section that can't be looked up. */
  stateOf(section: Section): LoadState | undefined {
    return this.states.get(section);
  }

  async load(section: Section): Promise<void> {
    const { typeOfResult, ...wanted } = section.domainControls ?? {};
    if (!this.patientId || !['D', 'C'].includes(typeOfResult ?? '')) return;
    const domain = typeOfResult === 'D';
    const domainCode = domain ? wanted.selectedDomainCode : wanted.previousResultCareElement?.conceptCode;
    this.states.set(section, 'busy');
    const request = {
      domain,
      previousResultsSince: wanted.previousResultSince,
      limit: wanted.previousNumberofResults,
      patient: String(this.patientId),
      domainCode,
    };
    // Several sections may look up the same.
    const part = String(++this.count);
    const reply = await this.server.ask(getReportsForForms, request, { tell: 'log', part });
    if (reply) section.selected = reply.data ?? [];
    this.states.set(section, reply ? 'ready' : 'failed');
  }
}
