import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Whether the servers treat this client as a web client. */
export const isWebPlatform = (): boolean => {
  const { os } = getTradeDependencyInstance().getRunTimeHost().commonParam;
  return os === 'web' || os === 'webview';
};
