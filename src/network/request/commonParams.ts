import { getTradeDependencyInstance } from '../dependency/holder';

/** The request's parameters over the common ones. An address that names its client carries those already. */
export const withCommonParams = (
  url: string,
  params: Record<string, unknown>,
  needCommonParams = true,
): Record<string, unknown> => {
  const query = url.split('?', 2)[1] ?? '';
  if (!needCommonParams || query.includes('client_id=')) return params;
  return { ...getTradeDependencyInstance().getRunTimeHost().commonParam, ...params };
};
