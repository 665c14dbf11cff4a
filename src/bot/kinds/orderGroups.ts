import { _convertGroupOrderInfo, convertCopyBot } from '@/bot/read/groupRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService, olderService } from './Service';

/** Several bots of a user under one name. */
export const group = {
  ...defaultKind,
  name: 'bot_kind_group',
  records: { exchangeGroupOrder: _convertGroupOrderInfo },
  service: { ...olderService, isGroup: true },
  pairSource: 'bots',
} as const satisfies Kind;

/** Group that copies the bots of another user. */
export const copyBot = {
  ...group,
  name: 'bot_kind_copy',
  records: { exchangeCopyBotOrder: convertCopyBot },
  // Unlike other groups, it is renamed and closed through the newer service instead of the group service.
  service: { ...newerService, newerOperations: [...newerService.newerOperations, 'cancel', 'nameAndNote'] },
  // Unlike the records of other groups, those of copy bots contain no order counts.
  orderCountsIn: undefined,
} satisfies Kind;
