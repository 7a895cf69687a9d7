import { chosenTexts, codeOf, isAnswered, tick, tickedOf } from './answers';
import { answer, coded, section } from './testing';

describe('answers', () => {
  it.each([
    ['nothing', section('text'), false],
    ['an emptied text', section('text', { selected: '' }), false],
    ['no number picked', section('timePeriod', { selected: null }), false],
    ['zero', section('slider', { selected: 0 }), true],
    ['a switch turned off again', section('toggle', { selected: false }), true],
    ['no choice left', section('select', { selected: [] }), false],
    ['a picture on the phone', section('photo', { selectedPic: ['data:'] }), true],
    ['a drawing on its pad', section('draw', { selectedDrawing: 'data:' }), true],
    ['earlier results', section('previousResults', { selected: [{ resultNum: 80 }] }), false],
  ])('%s', (_, given, answered) => expect(isAnswered(given)).toBe(answered));

  it('of a list are kept in the order of ticking and read in its own, also when their texts hold commas', () => {
    const [cold, coldAndWet, wet] = ['Cold', 'Cold,Wet', 'Wet'].map((text) => answer(text));
    const list = section('checkbox', { answer: [cold!, coldAndWet!, wet!] });
    for (const one of [wet!, coldAndWet!, cold!]) tick(list, one, true);
    expect(list.selected).toBe('Wet,Cold,Wet,Cold');
    tick(list, wet!, false);
    expect(list.selected).toBe('Cold,Wet,Cold');
    expect(chosenTexts(list)).toEqual(['Cold', 'Cold,Wet']);
    tick(list, coldAndWet!, false);
    tick(list, cold!, false);
    expect('selected' in list).toBe(false);
  });

  it('that arrive ticked in the text alone are ticked, and stay so when another is', () => {
    const [cold, wet, dry] = ['Cold,ish', 'Wet', 'Dry'].map((text) => answer(text));
    const list = section('checkbox', { answer: [cold!, wet!, dry!], selected: 'Wet,Cold,ish' });
    expect(tickedOf(list)).toEqual([wet, cold]);
    tick(list, dry!, true);
    expect(list.selected).toBe('Wet,Cold,ish,Dry');
    expect(list.answer!.every(({ selected }) => selected)).toBe(true);
  });

  it.each([
    ['the chosen answer', 'Left', 'L'],
    ['the last of two with one text', 'Both', 'B2'],
    ['a list of one', ['Left'], 'L'],
    ['a list of two', ['Left', 'Both'], undefined],
    ['an answer without a code', 'None', undefined],
    ['an answer taken back', '', undefined],
  ])('of a coded section have the code of %s', (_, selected, code) => {
    const answers = [
      answer('Left', { code: 'L' }),
      answer('Both', { code: 'B1' }),
      answer('Both', { code: 'B2' }),
      answer('None'),
    ];
    expect(codeOf(coded('select', { answer: answers }, { selected }))).toBe(code);
  });
});
