import { hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { kindOf } from './kinds';
import type { Duty } from './Service';

/** What is wanted of a kind of bot. `pages` stands for all that the newer service does for every kind. */
export type BotOperation = Duty | 'pages';

export const isNewer = (operation: BotOperation, type: string): boolean =>
  operation === 'pages' || (kindOf(type)?.service.duties.includes(operation) ?? false);

/** Where something is wanted of a kind of bot; `rest` follows the kind: "12/cancel/". */
export const botUrl = (operation: BotOperation, type: string, rest = ''): string =>
  isNewer(operation, type)
    ? `${hosts().tradingBotApiHost}/${type}/${rest}`
    : `${hosts().TRADE_HOST}/orders/${type}/${rest}`;

/** What proves who asks for a bot, where that takes more than the account. */
export const guardOf = (type: string): { authType?: AuthType } =>
  kindOf(type)?.service.isGuarded ? { authType: AuthType.FullToken } : {};
