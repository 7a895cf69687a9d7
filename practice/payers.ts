import {
  announceGroupChange,
  getPoliciesOfGroup,
  getPolicyTypes,
  listPayerGroups,
  listPayers,
  type Policy,
} from '../src/core/records/policy-calls';
import { sameKey } from '../src/core/server/same-key';
import { Failure, type Answers } from './answers';
import { inLanguage, type Name } from './clinics';
import { billingGroup } from './ledger/prices';

interface Insurer {
  name: Name;
  policies: Record<string, Omit<Policy, 'code' | 'policyCode' | 'policyName'> & { name: Name }>;
}

const GOLD = { name: { en: 'Gold', ar: 'الذهبية' }, acceptPolicyExpiryDateYN: 'Y' } as const;
const STAFF = {
  name: { en: 'Staff cover', ar: 'تغطية الموظفين' },
  acceptPolicyStartDateYN: 'Y',
  acceptPolicyExpiryDateYN: 'Y',
  changePolicyStartDateYN: 'N',
} as const;
const APPROVED = {
  name: { en: 'Basic, with approval', ar: 'الأساسية بموافقة مسبقة' },
  opCredAuthReqYN: 'Y',
  changePolicyStartDateYN: 'Y',
} as const;

/** Who insures the people of the town, by group. */
const PAYERS: Record<string, { name: Name; insurers: Record<string, Insurer> }> = {
  NAT: {
    name: { en: 'National insurance', ar: 'التأمين الوطني' },
    insurers: {
      NHI: { name: { en: 'National health fund', ar: 'صندوق الصحة الوطني' }, policies: { NHB: APPROVED } },
    },
  },
  PRI: {
    name: { en: 'Private insurers', ar: 'شركات التأمين الخاصة' },
    insurers: {
      GULF: { name: { en: 'Gulf Care', ar: 'رعاية الخليج' }, policies: { GOLD, BASIC: APPROVED } },
      PEARL: { name: { en: 'Pearl Health', ar: 'لؤلؤة الصحة' }, policies: { PGOLD: GOLD, PSTAFF: STAFF } },
    },
  },
};

/** How some patients are usually billed; for an insured one also what bills the rest. */
const USUAL: Record<string, [group: string, rest?: string]> = {
  7001221: ['INSA', 'CASH'],
  7001235: ['STAFF'],
};

const named = (rows: Record<string, { name: Name }>, locale: string | undefined) =>
  Object.entries(rows).map(([code, { name }]) => ({ code, desc: inLanguage(name, locale) }));

function policiesOf(group: string | undefined, insurer: string | undefined, locale?: string): Policy[] {
  const held = PAYERS[group ?? '']?.insurers[insurer ?? ''];
  if (!held) throw new Failure(`There is no insurer ${insurer} in the group ${group}.`, 404);
  return Object.entries(held.policies).map(([code, { name, ...rules }]) => ({
    code,
    policyCode: code,
    policyName: inLanguage(name, locale),
    ...rules,
  }));
}

/** Insurers, their policies, and how patients are usually billed. */
export function payers(answers: Answers): void {
  answers.on(listPayerGroups, ['facilityId'], ({ locale }) => named(PAYERS, locale));
  answers.on(listPayers, ['facilityId', 'payerGroupCode'], ({ payerGroupCode, locale }) =>
    named(PAYERS[payerGroupCode!]?.insurers ?? {}, locale),
  );

  answers.on(
    getPolicyTypes,
    ['facilityId'],
    ({ payerGroupCode, payerCode, patientId, locale }, { world }) => {
      if (payerCode) return { data: policiesOf(payerGroupCode, payerCode, locale) };
      const registered = world.patients.find((patient) =>
        sameKey(patient.patientId, patientId),
      )?.billingGroup;
      const [group, rest] = USUAL[patientId ?? ''] ?? [registered];
      if (!group) return {};
      const { payer: settlememtInd, name } = billingGroup(group);
      const billingGrpName = inLanguage(name, locale);
      return {
        defaultBilling: [{ settlememtInd, billingGrpId: group, billingGrpName, nonInsBlngGrpId: rest }],
      };
    },
  );
  answers.on(getPoliciesOfGroup, ['facilityId', 'payerCode'], ({ payerGroupCode, payerCode, locale }) => ({
    data: policiesOf(payerGroupCode, payerCode, locale),
  }));
  answers.on(announceGroupChange, [], () => ({}));
}
