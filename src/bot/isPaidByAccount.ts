import { isVirtualSymbol } from '@/futures/account/customAsset';

/** False for strategies of a lead bot, which pays for them, and for demo money. Neither can be topped up by a deposit. */
export const isPaidByAccount = (quote: string, leadBotId: string | undefined): boolean =>
  !leadBotId && !isVirtualSymbol(quote);
