import { endsAfterFirstRound } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { DCAutoOrderSubState } from './stateFields';

/** Text ids of the reason why a bot has closed or will close, and of its explanation. Empty if there is none. */
export const closedReasonOf = (bot: Pick<DualAutoBotOrder, 'sub_state' | 'invest_tag'>) => {
  switch (bot.sub_state) {
    case DCAutoOrderSubState.undeal_closed:
      return [
        'trading_bot_buy_and_sell_closed_by_no_products_reason',
        endsAfterFirstRound(bot) ? '' : 'trading_bot_btd_cg_closed_for_no_products',
      ] as const;
    case DCAutoOrderSubState.user_closed:
      return [
        'trading_bot_buy_and_sell_closed_by_user_reason',
        'trading_bot_buy_and_sell_closed_by_user_tip',
      ] as const;
    case DCAutoOrderSubState.redeem_closed:
      return ['trading_bot_buy_and_sell_closed_by_redeem', ''] as const;
    default:
      return ['', ''] as const;
  }
};
