// Outlines as path texts, in layout points.
const n = (value: number): string => String(Math.round(value * 1000) / 1000);
export const circle = (x: number, y: number, r: number): string =>
  `M${n(x - r)} ${n(y)}a${n(r)} ${n(r)} 0 1 0 ${n(2 * r)} 0a${n(r)} ${n(r)} 0 1 0 ${n(-2 * r)} 0Z`;
export const box = (x: number, y: number, w: number, h: number, r = 0): string => {
  const c = Math.min(r, w / 2, h / 2);
  const arc = (dx: number, dy: number) => (c ? `a${n(c)} ${n(c)} 0 0 1 ${n(dx)} ${n(dy)}` : '');
  return (
    `M${n(x + c)} ${n(y)}h${n(w - 2 * c)}${arc(c, c)}v${n(h - 2 * c)}${arc(-c, c)}` +
    `h${n(2 * c - w)}${arc(-c, -c)}v${n(2 * c - h)}${arc(c, -c)}Z`
  );
};
/** A ring, as an outline with a hole. */
export const ring = (x: number, y: number, r: number, thick: number): string =>
  circle(x, y, r) + circle(x, y, r - thick);
export const plus = (x: number, y: number, long: number, thick: number): string => {
  const [a, b] = [long / 2, thick / 2];
  return (
    `M${n(x - b)} ${n(y - a)}h${n(thick)}v${n(a - b)}h${n(a - b)}v${n(thick)}h${n(b - a)}v${n(a - b)}` +
    `h${n(-thick)}v${n(b - a)}h${n(b - a)}v${n(-thick)}h${n(a - b)}Z`
  );
};
/** A tick of two arms at right angles; its lowest point is given. */
export const tick = (x: number, y: number, short: number, long: number, thick: number): string => {
  const at = (u: number, v: number) => `${n(x + (u - v) * Math.SQRT1_2)} ${n(y - (u + v) * Math.SQRT1_2)}`;
  const [a, b, t] = [short, long, thick];
  return `M${at(0, 0)}L${at(b, 0)}L${at(b, t)}L${at(t, t)}L${at(t, a)}L${at(0, a)}Z`;
};
/** A sun above two mountains, on one base line. */
export const landscape = (x: number, y: number, k: number) => ({
  large: `M${n(x)} ${n(y + 19 * k)}l${n(9.4 * k)} ${n(-15.6 * k)}q${n(1.1 * k)} ${n(-1.6 * k)} ${n(2.2 * k)} 0l${n(9.4 * k)} ${n(15.6 * k)}Z`,
  small: `M${n(x + 13.6 * k)} ${n(y + 19 * k)}l${n(7 * k)} ${n(-11.4 * k)}q${n(k)} ${n(-1.5 * k)} ${n(2 * k)} 0l${n(7 * k)} ${n(11.4 * k)}Z`,
});
/** Seen from the side, in the middle of a tile. */
export const roundTable =
  'M9 13.600a11 4.600 0 1 0 22 0a11 4.600 0 1 0-22 0M9 15.200a11 4.600 0 0 0 22 0V17.600a11 4.600 0 0 1-22 0Z' +
  [
    box(10.4, 18.6, 2, 12.4, 1),
    box(27.6, 18.6, 2, 12.4, 1),
    box(15.4, 20.6, 2, 7.2, 1),
    box(22.6, 20.6, 2, 7.2, 1),
  ].join('');
