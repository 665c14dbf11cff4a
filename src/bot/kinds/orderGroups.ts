import { _convertGroupOrderInfo, convertCopyBot } from '@/bot/read/groupRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService, olderService } from './Service';

export const group = {
  ...defaultKind,
  name: 'bot_kind_group',
  records: { exchangeGroupOrder: _convertGroupOrderInfo },
  service: { ...olderService, isGroup: true },
  trades: 'bots',
} as const satisfies Kind;

/** Group that copies the bots of another user. */
export const copyBot = {
  ...group,
  name: 'bot_kind_copy',
  records: { exchangeCopyBotOrder: convertCopyBot },
  service: { ...newerService, serviceOperations: [...newerService.serviceOperations, 'cancel', 'names'] },
  orderCounts: undefined,
} satisfies Kind;
