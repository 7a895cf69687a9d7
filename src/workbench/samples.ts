export const PATIENTS = [
  { patientId: '100231', patientName: 'Ahmad Khalil', age: '42Y', sex: 'M', dob: '1984-05-02' },
  {
    patientId: '100298',
    patientName: 'عبد الرحمن محمد عبد العزيز بن سليمان الأنصاري الخزرجي',
    age: '7Y',
    sex: 'M',
    dob: '2019-03-11',
  },
  { patientId: '104410', patientName: 'Ahmad Khalil', age: '68Y', sex: 'M', dob: '1958-11-30' },
];

export const MANY_PATIENTS = Array.from({ length: 40 }, (_, index) => ({
  ...PATIENTS[index % PATIENTS.length]!,
  patientId: `${100500 + index}`,
}));

export const REASONS = [
  { code: '1', value: 'Wrong patient' },
  { code: '2', value: 'Ordered by mistake' },
  { code: '3', value: 'The patient asked for another practitioner and will come back next week' },
];

export const BILLS = [
  { billNo: 'B-2041', billDate: '2027-01-02', clinicName: 'Cardiology', episodeType: 'O' },
  { billNo: 'B-2044', billDate: '2027-01-03', clinicName: 'Registration', episodeType: 'R' },
  { billNo: 'B-2050', billDate: '2027-01-05', clinicName: 'عيادة الأنف والأذن والحنجرة', episodeType: 'O' },
];

const [first, second] = PATIENTS;

/** Patients with what a page found for them. */
export const ENTRIES = [
  {
    patientInfo: first,
    appointments: [
      {
        appointmentNo: 7001,
        appointmentDate: '2027-01-04',
        appointmentTime: '09:30',
        practitionerName: 'Dr. Huda Saleh',
        clinicName: 'Cardiology',
      },
    ],
    encounters: [
      {
        encounterId: 5001,
        clinicName: 'Cardiology',
        practitionerName: 'Dr. Huda Saleh',
        episodeType: 'O',
        visitDate: '2027-01-02',
        visitDateTime: '2027-01-02T10:15:00',
        unbilledAmount: '120.00',
      },
      {
        encounterId: 5002,
        clinicName: 'Laboratory',
        serviceName: 'Blood count',
        episodeType: 'O',
        visitDate: '2027-01-03',
        visitDateTime: '2027-01-03T08:00:00',
        unbilledAmount: 0,
      },
    ],
    unsettled: [{ billNo: 'B-2041', billDate: '2027-01-02', billOutStanding: '75.50' }],
  },
  { patientInfo: second },
];

export const ACTIONS = [
  { name: 'Call patient', icon: 'call', code: 'CALL' },
  { name: 'Checkout', icon: 'md-checkmark', code: 'CHKOUT' },
  { name: 'Raise order', icon: 'md-create', code: 'ORDER' },
  { name: 'OP bill', icon: 'md-paper', code: 'BILL' },
  { name: 'Register as a visit', icon: 'peopleWalk', code: 'VISIT' },
  { name: 'إعادة جدولة الموعد مع طبيب آخر في العيادة نفسها', icon: 'reshedledAppt', code: 'RESCHD' },
  { name: 'Force book', icon: 'md-create', code: 'FORCEBOOK' },
  { name: 'Cancel Visit', icon: 'md-close-circle', code: 'CANCEL' },
];
