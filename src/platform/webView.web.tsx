/** A page of another site inside the app: it runs scripts of its own and can't reach ours. */
export const WebView = ({ source }: { source: { uri: string } }) => (
  <iframe
    src={source.uri}
    title={source.uri}
    sandbox="allow-scripts allow-forms allow-popups"
    style={{ flex: 1, border: 0, width: '100%' }}
  />
);
