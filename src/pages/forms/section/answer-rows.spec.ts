import { TestBed } from '@angular/core/testing';
import { answer, section } from '../../../core/forms/testing';
import { AnswerRows } from './answer-rows';

it('a list shows what it arrived with, which stays when another answer is ticked', () => {
  const rows = TestBed.createComponent(AnswerRows);
  const list = section('checkbox', {
    answer: ['Rest', 'Warmth, cold', 'Medicine'].map((text) => answer(text)),
    selected: 'Warmth, cold',
  });
  rows.componentRef.setInput('section', list);
  rows.componentRef.setInput('name', 'helps');
  rows.detectChanges();
  const boxes = [...(rows.nativeElement as HTMLElement).querySelectorAll('input')];
  expect(boxes.map(({ checked }) => checked)).toEqual([false, true, false]);
  boxes[0]!.click();
  expect(list.selected).toBe('Warmth, cold,Rest');
});
