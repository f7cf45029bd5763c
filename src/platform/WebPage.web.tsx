export const WebPage = ({ address }: { address: string }) => (
  <iframe src={address} title={address} sandbox="allow-scripts" style={{ flex: 1, border: 0 }} />
);
