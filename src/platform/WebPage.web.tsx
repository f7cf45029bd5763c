interface Props {
  of: { address: string } | { html: string };
  onLoad?(): void;
}
/** Without the app's origin it reaches nothing that the app keeps. */
export const WebPage = ({ of, onLoad }: Props) =>
  'html' in of ? (
    <iframe srcDoc={of.html} title="html" sandbox="" onLoad={onLoad} style={{ flex: 1, border: 0 }} />
  ) : (
    <iframe
      src={of.address}
      title={of.address}
      sandbox="allow-scripts"
      onLoad={onLoad}
      style={{ flex: 1, border: 0 }}
    />
  );
