import { AuthType } from '@/network/request/AuthType';
import { hosts } from '@/network/request/requests';
import { kindOf } from './kinds';
import type { ServiceOperation } from './Service';

/** `newerService`: for requests that only the newer service handles, whatever the bot type. */
export type BotOperation = ServiceOperation | 'newerService';

export const usesNewerService = (operation: BotOperation, type: string): boolean =>
  operation === 'newerService' || (kindOf(type)?.service.newerOperations.includes(operation) ?? false);

/** URL of a request for a bot type. `rest`: the remaining path, such as "12/cancel/". */
export const botUrl = (operation: BotOperation, type: string, rest = ''): string =>
  usesNewerService(operation, type)
    ? `${hosts().tradingBotApiHost}/${type}/${rest}`
    : `${hosts().TRADE_HOST}/orders/${type}/${rest}`;

/** Additional credentials for requests about a single bot. */
export const extraCredentialsOf = (type: string): { authType?: AuthType } =>
  kindOf(type)?.service.isGuarded ? { authType: AuthType.FullToken } : {};
