import { type Choice, getChoices } from './api';
import { pickOne, pickSeveral, type Source } from './choicePage';

const choices: Source<Choice, Choice, { of: string }> = {
  title: 'please_select',
  load: getChoices,
  text: ({ name }) => name,
  give: (row) => row,
  id: ({ id }) => id,
  search: 'here',
};
export const ChoiceOne = pickOne(choices);
export const ChoiceSeveral = pickSeveral(choices);
