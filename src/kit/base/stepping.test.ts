import { pressMinus, pressPlus, stepButtons } from './stepping';

test.each([
  ['by one', '12.5', {}, '11.5', '13.5'],
  ['never below zero', 0.5, {}, '0', '1.5'],
  ['a step without a least quantity counts by one', 4, { step: 2 }, '3', '5'],
  ['below the least quantity comes none', 6, { step: 2, min: 5 }, '0', '8'],
  ['by steps', 8, { step: 2, min: 5 }, '6', '10'],
  ['the first step reaches the least quantity', 0, { step: 2, min: 5 }, '0', '6'],
  ['a value between', 3, { step: 2, min: 5 }, '0', '5'],
  ['the least quantity first', '0', { step: 2, min: 5, initValueByStep: true }, '0', '5'],
  ['at the top', 99, { max: 99 }, '98', undefined],
  ['just below the top', 98.5, { max: 99 }, '97.5', '99.5'],
  ['what was weighed, to its last gram', '2', { max: '2.735', endsAtMax: true }, '1', '2.735'],
  ['exact decimals', '0.3', { step: '0.1', min: '0.1' }, '0.2', '0.4'],
])('%s', (_, value, rule, decreased, increased) => {
  expect([pressMinus(value, rule), pressPlus(value, rule)]).toEqual([decreased, increased]);
});
test.each([
  ['0', {}, { minus: false, plus: true, dimmed: false }],
  ['', {}, { minus: false, plus: false, dimmed: false }],
  ['999999.99', {}, { minus: true, plus: false, dimmed: false }],
  ['98.5', { max: 99 }, { minus: true, plus: true, dimmed: true }],
  ['98.5', { max: 99, endsAtMax: true }, { minus: true, plus: true, dimmed: false }],
  ['99', { max: 99, endsAtMax: true }, { minus: true, plus: true, dimmed: true }],
])('the buttons at %s', (value, rule, expected) => expect(stepButtons(value, rule)).toEqual(expected));
