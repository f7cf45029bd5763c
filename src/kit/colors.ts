// The colours of the app: one name for each. The prescribed names in ./constants.ts have several for some.
/** The one primary button, chosen items, links, active tab and switch. */
export const primary_color = '#226BF3';
/** Ground of a chosen option, always with a primary border; spinner on a primary button. */
export const light_primary_color = '#F8FAFF';
/** Sub-category rows; dark text on it. */
export const light_blue_color = '#EDF3FE';
/** Cards, panels, headers; labels on filled buttons. */
export const white_color = '#FFFFFF';
/** Page behind cards; search boxes, idle options, table heads. */
export const background_color = '#F3F4F6';
/** Quiet inner blocks of a card, quiet buttons of dialogs, number keys. */
export const light_background_color = '#F9FAFC';
/** Pages of pictures and of the scanner. */
export const black_color = '#000000';

// Texts: dark to read, grey to explain, gray_tip_text to hint.
/** Main text and icons. */
export const dark_color = '#1F2430';
/** Labels that explain. */
export const grey_color = '#565E6D';
/** Placeholders, hints, counters, idle sort marks. */
export const gray_tip_text = '#686F7D';
/** What is disabled: fills, borders, texts and icons; arrows. Never for a text that must be read. */
export const disable_color = '#AEB5C0';

/** Amounts that the page is about, errors, the star of required fields, buttons that delete. */
export const error_color = '#D0332F';
/** Warning texts. */
export const warning_color = '#AD5200';
/** Text of notice strips (background #FFF7E2). */
export const alert_color = '#A34E00';
/** Neutral notices. */
export const info_color = '#1D6FB3';
/** Success texts. */
export const success_color = '#087A55';
/** Growth marker of member cards. */
export const ford_color = '#9A6200';

/** Lines between the rows of a card or list. */
export const divider_color = '#ECEEF2';
/** Ordinary borders; the line under headers and over the tab bar. */
export const border_color = '#DDE1E8';
/** Border of quiet buttons and of empty check boxes. */
export const gray_border_color = '#C6CBD5';
/** Shadows (already pale: it is drawn at up to 50 %). */
export const shadow_color = '#B8C0CE';

/** States and charts. Most are pale: a word in bold goes with them. */
export const fixed_color = {
  waiting: '#FFA934',
  audited: '#00C898',
  cancelled: '#666666',
  attention: '#F95E5A', // refused, failed, lost
  rise: '#07A868',
  fall: '#FF0101',
  notice_ground: '#FFF7E2',
  locked_state_ground: '#DADADA',
  chart: ['#226BF3', '#5AD8A6', '#73DEB3', '#FFA934', '#BCD8CD', '#A268FE'],
} as const;
