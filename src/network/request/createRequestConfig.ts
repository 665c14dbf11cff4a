import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Returns headers and query parameters, including common ones such as the client's id, unless the URL already contains these. */
export const createRequestConfig = (
  url: string,
  headers: Record<string, string> = {},
  params: Record<string, unknown> = {},
  needCommonParams = true,
): { headers: Record<string, string>; params: Record<string, unknown> } => {
  const query = url.split('?', 2)[1] ?? '';
  const isComplete = !needCommonParams || query.includes('client_id=');
  const common = isComplete ? {} : getTradeDependencyInstance().getRunTimeHost().commonParam;
  return {
    headers: { 'Content-Type': 'application/json', ...headers },
    params: { ...common, ...params },
  };
};
