/** A chart stands in the page itself. */
export const Drawing: ((props: { svg: string }) => React.ReactNode) | undefined = undefined;
