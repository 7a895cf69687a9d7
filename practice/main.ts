import { PracticeHospital } from './hospital';

const hospital = new PracticeHospital();
console.log(`practice hospital: ${await hospital.listen(Number(process.env['PRACTICE_PORT'] ?? 4300))}`);
