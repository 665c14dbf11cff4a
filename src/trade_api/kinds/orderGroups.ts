/*
 * Describes a group of bots and, built on it, a group that copies. The copying one replaces the
 * service whole: it starts from the newer service and adds two duties to a fresh list, so the
 * newer service's own list stays as it was.
 */
import { _convertGroupOrderInfo, convertCopyBot } from '../orders/kinds/orderGroups';
import type { Kind } from './Kind';
import { newer, older } from './Service';

/**
 * A trait added here reaches copyBot too, unless that overrides it.
 */
export const group = {
  name: 'bot_kind_group',
  records: { exchangeGroupOrder: _convertGroupOrderInfo },
  service: { ...older, isGroup: true },
  trades: 'bots',
  isFinancial: false,
  waits: false,
  unknownRefusal: undefined,
  curve: 'profit',
  orderCounts: 'record',
  tellsNeeds: false,
  endReasons: undefined,
  leavesGroup: false,
  profitBatch: undefined,
  hasOwnGroups: false,
  isApart: false,
  sharedUnder: 's',
} as const satisfies Kind;

/** A group that follows the bots of somebody else. */
export const copyBot = {
  ...group,
  name: 'bot_kind_copy',
  records: { exchangeCopyBotOrder: convertCopyBot },
  service: { ...newer, duties: [...newer.duties, 'cancel', 'names'] },
  orderCounts: undefined,
  endReasons: 'bot',
} satisfies Kind;
