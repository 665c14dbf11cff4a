import type { BotFormProps } from '@/bot/create/BotKind';
import type { StartBot } from '@/bot/create/startBot';
import { report } from '@/network/report/analytics';

/** Wraps `start`, so that it first reports which grid the user starts. */
export const withStartReport =
  ({ symbol, params, start }: BotFormProps, kind: 'spot_grid' | 'futures_grid'): StartBot =>
  (bot) => {
    report('use_strategy_confirm_click', {
      value: kind,
      value3: `${symbol.base}/${symbol.quote}`,
      // Start time of the published bot whose settings the user has selected, in milliseconds.
      value4: String(params.botParams?.rankedBot?.order.timestamp ?? ''),
      value6: params.from,
    });
    return start(bot);
  };
