import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Whether the servers know this client as a web one. */
export const isWebPlatform = (): boolean => {
  const { os } = getTradeDependencyInstance().getRunTimeHost().commonParam;
  return os === 'web' || os === 'webview';
};
