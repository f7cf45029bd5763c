/** In browsers a chart is part of the page itself. */
export const SvgDrawing: ((props: { svg: string }) => React.ReactNode) | undefined = undefined;
