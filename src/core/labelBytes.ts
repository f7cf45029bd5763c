import gbk from 'gbk.js';

/** Commands of a label printer as bytes: a line each, in the one encoding that the printers read. */
export const converLabelStrToCmd = (commands: string): number[] =>
  commands.split('\n').flatMap((line) => gbk.encode(`${line}\r\n`).filter((byte) => byte !== 0));
