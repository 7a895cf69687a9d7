/*
 * Turns a bill or a payment into a complete HTML document with English or Arabic labels. billPaper
 * and receiptPaper gather facts, lines and totals into a Paper, and `paper` lays them out, so that
 * both kinds share the same header, patient facts, table and footer. Labels come from one table of
 * texts through `writer`, and amounts stay whole hundredths until `writer` formats them. A payment
 * that belongs to a bill is printed as that bill.
 */
import { amountText, sum } from '../../src/core/texts/money';
import { ageOf, showDate } from '../../src/core/texts/dates';
import settings from '../../src/assets/config.json';
import { inLanguage, type Name } from '../clinics';
import { nameOf } from '../families';
import { namesOf, patientOf } from '../lookups';
import type { World } from '../world';
import { paymentsFor, totalsOf, type Payment, type PracticeBill } from './books';
import { billingGroup } from './prices';

/**
 * Payment modes stand here under their own codes, so that `text(mode)` finds a label without a
 * second table; a new mode needs an entry. `satisfies` checks that each entry is a Name and still
 * keeps the exact keys, from which TextKey is made.
 */
const TEXTS = {
  billAndReceipt: { en: 'Bill and receipt', ar: 'فاتورة وإيصال' },
  bill: { en: 'Bill', ar: 'فاتورة' },
  cancelled: { en: 'Cancelled', ar: 'ملغاة' },
  depositReceipt: { en: 'Deposit receipt', ar: 'إيصال إيداع' },
  refundReceipt: { en: 'Refund receipt', ar: 'إيصال استرداد' },
  patient: { en: 'Patient', ar: 'المريض' },
  patientId: { en: 'Patient ID', ar: 'رقم الملف' },
  age: { en: 'Age', ar: 'العمر' },
  billNo: { en: 'Bill', ar: 'رقم الفاتورة' },
  receiptNo: { en: 'Receipt', ar: 'رقم الإيصال' },
  date: { en: 'Date', ar: 'التاريخ' },
  clinic: { en: 'Clinic', ar: 'العيادة' },
  practitioner: { en: 'Practitioner', ar: 'الطبيب' },
  payer: { en: 'Billing group', ar: 'مجموعة الفوترة' },
  service: { en: 'Service', ar: 'الخدمة' },
  price: { en: 'Price', ar: 'السعر' },
  yours: { en: 'Patient pays', ar: 'على المريض' },
  total: { en: 'Total', ar: 'المجموع' },
  discount: { en: 'Discount', ar: 'الخصم' },
  fromDeposit: { en: 'From deposit', ar: 'من الإيداع' },
  rounding: { en: 'Rounding', ar: 'التقريب' },
  outstanding: { en: 'Outstanding', ar: 'المتبقي' },
  deposit: { en: 'Deposit', ar: 'إيداع' },
  refund: { en: 'Paid back', ar: 'مبلغ مسترد' },
  paid: { en: 'Paid', ar: 'المدفوع' },
  payment: { en: 'Payment', ar: 'الدفعة' },
  paidBy: { en: 'Received by', ar: 'استلمه' },
  keep: {
    en: 'Please keep this paper: refunds are made against it.',
    ar: 'يرجى الاحتفاظ بهذه الورقة، فالاسترداد يتم بموجبها.',
  },
  CA: { en: 'Cash', ar: 'نقدًا' },
  CR: { en: 'Card', ar: 'بطاقة' },
  PAYTM: { en: 'Wallet', ar: 'محفظة' },
  ON: { en: 'Paid in advance', ar: 'مدفوع مسبقًا' },
  CHQ: { en: 'Cheque', ar: 'شيك' },
  ML: { en: 'Several modes', ar: 'عدة طرق' },
} satisfies Record<string, Name>;

type TextKey = keyof typeof TEXTS;
/**
 * The label goes into the page as it is, whereas names and facts are escaped there, so build it
 * from TEXTS.
 */
type Row = [label: string, amount: number];

/**
 * Text is aligned by start and end rather than left and right, so the same rules serve both
 * directions of writing.
 */
const STYLE = `
  body { font: 13px/1.45 system-ui, sans-serif; color: #111; max-width: 640px; margin: 24px auto; padding: 0 16px; }
  header { display: flex; justify-content: space-between; align-items: end; border-bottom: 2px solid; padding-bottom: 8px; }
  h1 { font-size: 19px; margin: 0; } h2 { font-size: 14px; margin: 0; font-weight: 600; }
  dl { display: grid; grid-template-columns: repeat(2, auto 1fr); gap: 3px 12px; margin: 14px 0; }
  dt { color: #555; } dd { margin: 0; }
  table { width: 100%; border-collapse: collapse; } th { font-weight: 600; border-bottom: 1px solid; }
  th, td { text-align: start; padding: 5px 0; } td.amount, th.amount { text-align: end; font-variant-numeric: tabular-nums; }
  tfoot tr:first-child td { border-top: 1px solid; } tfoot .strong { font-weight: 700; font-size: 15px; }
  footer { margin-top: 22px; color: #555; }`;

/**
 * Works in one pass, so the ampersand that begins a new numeric reference is not escaped a second
 * time.
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`);

/** The words of a paper in one language. */
const writer = (locale: string | undefined) => ({
  text: (key: TextKey) => inLanguage(TEXTS[key], locale),
  // Isolated and set left to right, so that currency and digits keep their order within an Arabic
  // line. The result is markup already and must not be escaped again.
  amount: (value: number) => `<bdi dir="ltr">${settings.currency} ${amountText(value)}</bdi>`,
});

interface Paper {
  title: string;
  facilityId: string;
  patientId: string;
  date: string;
  /**
   * A fact whose value is undefined or empty is left off the paper, so callers need not filter.
   */
  facts: [label: TextKey, value: string | undefined][];
  /** The rows in the middle: what was done, with one or two amounts. */
  heads: TextKey[];
  /**
   * Each line needs one amount fewer than there are heads, because the first head stands over the
   * names.
   */
  lines: [name: string, ...amounts: number[]][];
  /**
   * The first and the last row are printed in bold, so a bill puts its total first and what is
   * outstanding last.
   */
  totals: Row[];
  by?: string;
}

/** Any of the hospital's papers as an HTML document. */
function paper(world: World, locale: string | undefined, page: Paper): string {
  const { text, amount } = writer(locale);
  // The facility has to exist, as its names are read without a check. Its id is compared as text
  // because a paper holds it as a string.
  const facility = world.facilities.find(({ fId }) => String(fId) === page.facilityId)!;
  const names = facility.facilityLocalName?.names;
  // Without a locale the English name is looked for. If there is no list or no match, this is
  // false or undefined and the header falls back to `facility.name`.
  const hospital = Array.isArray(names) && names.find((name) => name.locale === (locale ?? 'en'))?.name;
  const patient = patientOf(world, page.patientId);
  // The age is worked out for the date of the paper rather than for today, so an old bill that is
  // printed again still shows the age of that time.
  const facts: Paper['facts'] = [
    ['patient', nameOf(patient, locale)],
    ['patientId', patient.patientId],
    ['age', ageOf(patient.dob, page.date)],
    ['date', showDate(page.date, 'dateTime')],
    ...page.facts,
  ];
  const cells = (values: number[]) =>
    values.map((value) => `<td class="amount">${amount(value)}</td>`).join('');
  // A total's label covers all columns but the last. With the three heads of a bill it spans two,
  // and the amount stands under what the patient pays.
  const span = page.heads.length - 1;
  return `<!doctype html>
<html lang="${locale ?? 'en'}" dir="${locale === 'ar' ? 'rtl' : 'ltr'}">
<head><meta charset="utf-8"><title>${escaped(page.title)}</title><style>${STYLE}</style></head>
<body>
<header><h1>${escaped(hospital || facility.name)}</h1><h2>${escaped(page.title)}</h2></header>
<dl>${facts
    .filter(([, value]) => value)
    .map(([label, value]) => `<dt>${text(label)}</dt><dd><bdi>${escaped(value!)}</bdi></dd>`)
    .join('')}</dl>
<table>
<thead><tr>${page.heads.map((head, at) => `<th${at ? ' class="amount"' : ''}>${text(head)}</th>`).join('')}</tr></thead>
<tbody>${page.lines.map(([name, ...values]) => `<tr><td>${escaped(name)}</td>${cells(values)}</tr>`).join('')}</tbody>
<tfoot>${page.totals
    .map(
      ([label, value], at, { length }) =>
        `<tr${at === 0 || at === length - 1 ? ' class="strong"' : ''}><td colspan="${span}">${label}</td>${cells([value])}</tr>`,
    )
    .join('')}</tfoot>
</table>
<footer>${page.by ? `<p>${text('paidBy')}: ${escaped(page.by)}</p>` : ''}<p>${text('keep')}</p></footer>
</body></html>`;
}

/** A bill with what was paid for it. */
export function billPaper(world: World, bill: PracticeBill, locale?: string): string {
  const { text } = writer(locale);
  const totals = totalsOf(world.books, bill);
  const payments = paymentsFor(world.books, bill);
  const visit = world.visits.find(({ encounterId }) => encounterId === bill.encounterId);
  const { clinicName, practitionerName } = namesOf(world, bill.encounterId, locale);
  // These are negative because they lessen the total above them. Rows of zero are dropped below,
  // where -0 counts as false, too.
  const optional: Row[] = [
    [text('discount'), -totals.discount],
    [text('fromDeposit'), -totals.deposit],
    [text('rounding'), -totals.letGo],
  ];
  // The spread brings the facility, patient and date, and comes first so that the fields after it
  // win. A cancelled bill is titled as such even when it has payments.
  return paper(world, locale, {
    ...bill,
    title: text(bill.isCancelled ? 'cancelled' : payments.length ? 'billAndReceipt' : 'bill'),
    facts: [
      ['billNo', bill.billNo],
      ['receiptNo', payments.map(({ receiptNo }) => receiptNo).join(', ')],
      ['clinic', clinicName],
      ['practitioner', practitionerName],
      ['payer', visit && inLanguage(billingGroup(visit.billingGroupCode).name, locale)],
    ],
    heads: ['service', 'price', 'yours'],
    lines: bill.charges.map(({ name, price, payable }) => [inLanguage(name, locale), price, payable]),
    totals: [
      [text('total'), totals.charged],
      ...optional.filter(([, value]) => value),
      ...payments.flatMap(({ parts }) =>
        parts.map(({ mode, amount }): Row => [`${text('paid')}: ${text(mode)}`, amount]),
      ),
      [text('outstanding'), totals.outstanding],
    ],
    by: payments.at(-1)?.by,
  });
}

/** The receipt of a payment: of a deposit, of a refund, or that of its bill. */
export function receiptPaper(world: World, payment: Payment, locale?: string): string {
  // The bill's paper lists all payments of that bill, not this one alone.
  if (payment.bill) return billPaper(world, payment.bill, locale);
  const { text } = writer(locale);
  // The title and the line labels tell whether money came in or went out, so signs are dropped
  // below: a part of -50_00 is printed as 50.00.
  const total = sum(payment.parts.map(({ amount }) => amount));
  return paper(world, locale, {
    ...payment,
    title: text(payment.refundOf ? 'refundReceipt' : 'depositReceipt'),
    facts: [['receiptNo', payment.receiptNo]],
    heads: ['payment', 'total'],
    lines: payment.parts.map(({ mode, amount }) => [
      `${text(payment.refundOf ? 'refund' : 'deposit')}, ${text(mode)}`,
      Math.abs(amount),
    ]),
    totals: [[text('total'), Math.abs(total)]],
    by: payment.by,
  });
}
