import { $st } from '@/base/texts/translate';
import type { Action } from '@/bot/card/BotPresentation';
import { OrderUtils } from '@/bot/read/botSymbols';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { ActionHandler } from './actionParts';

/** Keys of actions from `kindActions` that trade immediately. They are blocked while a pair is under maintenance. */
const tradingActions = new Set([
  'add',
  'takeOut',
  'reduce',
  'adjust',
  'reinvest',
  'leverage',
  'resume',
  'startNow',
  'openRound',
  'basket',
  'quicken',
  'sellNow',
]);

/** Makes an action that trades show a notice instead while one of the bot's pairs is under maintenance. */
export const blockedByMaintenance = (action: Action): Action => {
  if (!tradingActions.has(action.key)) return action;
  const run: ActionHandler = (bot) => {
    const pairs = OrderUtils.getOrderSymbols(bot).flatMap(
      ({ base, quote }) => SymbolDataProvider.getSymbol(base, quote) ?? [],
    );
    const symbol = pairs.find(SymbolMaintainUtils.isMaintain);
    const isGroup = bot.exchangeGroupOrder !== undefined;
    // Despite its name, this option makes the notice name the pair, which is necessary if the bot has several.
    const isManualTrade = pairs.length > 1;
    if (!SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isGroup, isManualTrade }))
      action.run(bot);
  };
  return { ...action, run };
};
