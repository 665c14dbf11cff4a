import { _convertGroupOrderInfo, convertCopyBot } from '@/bot/read/groupRecord';
import { type Kind, usual } from './Kind';
import { newer, older } from './Service';

export const group = {
  ...usual,
  name: 'bot_kind_group',
  records: { exchangeGroupOrder: _convertGroupOrderInfo },
  service: { ...older, isGroup: true },
  trades: 'bots',
} as const satisfies Kind;

/** Group that copies the bots of another user. */
export const copyBot = {
  ...group,
  name: 'bot_kind_copy',
  records: { exchangeCopyBotOrder: convertCopyBot },
  service: { ...newer, serviceOperations: [...newer.serviceOperations, 'cancel', 'names'] },
  orderCounts: undefined,
} satisfies Kind;
