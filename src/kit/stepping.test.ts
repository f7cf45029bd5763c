import { pressMinus, pressPlus, stepButtons } from './stepping';

test.each([
  { name: 'by one', value: '12.5', rule: {}, decreased: '11.5', increased: '13.5' },
  { name: 'never below zero', value: 0.5, rule: {}, decreased: '0', increased: '1.5' },
  {
    name: 'a step without a least quantity counts by one',
    value: 4,
    rule: { step: 2 },
    decreased: '3',
    increased: '5',
  },
  { name: 'below the least quantity comes none', value: 6, rule: { step: 2, min: 5 }, decreased: '0', increased: '8' },
  { name: 'by steps', value: 8, rule: { step: 2, min: 5 }, decreased: '6', increased: '10' },
  {
    name: 'the first step reaches the least quantity',
    value: 0,
    rule: { step: 2, min: 5 },
    decreased: '0',
    increased: '6',
  },
  { name: 'a value between', value: 3, rule: { step: 2, min: 5 }, decreased: '0', increased: '5' },
  {
    name: 'the least quantity first',
    value: '0',
    rule: { step: 2, min: 5, initValueByStep: true },
    decreased: '0',
    increased: '5',
  },
  { name: 'at the top', value: 99, rule: { max: 99 }, decreased: '98', increased: undefined },
  { name: 'just below the top', value: 98.5, rule: { max: 99 }, decreased: '97.5', increased: '99.5' },
  {
    name: 'what was weighed, to its last gram',
    value: '2',
    rule: { max: '2.735', endsAtMax: true },
    decreased: '1',
    increased: '2.735',
  },
  { name: 'exact decimals', value: '0.3', rule: { step: '0.1', min: '0.1' }, decreased: '0.2', increased: '0.4' },
])('$name', ({ value, rule, decreased, increased }) => {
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
