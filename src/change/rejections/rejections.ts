import type { Rejection } from '@/base/error/rejectionTexts';

const unverified: Rejection = { text: 'fm_arbitrage_error_40300991', action: 'verify' };
const insufficientBalance: Rejection = { text: 'wallet_refused_balance', action: 'topUp' };
const underMaintenance: Rejection = { text: 'refused_maintenance' };

/**
 * Error messages by server code, with an action for the user where there is one. The table loads with the first error, which keeps
 * its texts out of the first page.
 *
 * Codes that mean something else in one area are in a table of that area, such as `walletErrors` or `earnErrors`.
 */
export const rejections: Readonly<Record<string, Rejection>> = {
  // Orders and bots. Comments say what the text ids don't.
  '-2010': insufficientBalance,
  '-2011': { text: 'refused_changed' }, // has changed or ended meanwhile
  '-2020': { text: 'refused_nothing_to_reduce' },
  '-50004': underMaintenance,
  '-50005': underMaintenance,
  '-50008': { text: 'bot_cancel_error_50008' }, // can't be closed at the moment
  // The bot's investment is too small for the chosen coins.
  '-60006': { text: 'sr_order_change_coins_invest_exceed' },

  // Identity
  40300931: unverified,
  40300932: unverified,
  40300991: unverified,
  40301002: unverified,
  40300940: { text: 'trade_error_DCFM_need_bind_email', action: 'addEmail' },
  4031400: { text: 'wallet_refused_banned' }, // withdrawals are stopped

  // Earn
  677: { text: 'earn_redeem_below_least' }, // also for card transfers from earn products
  40020300: { text: 'fm_arbitrage_error_40020300' }, // not available now
  40020901: { text: 'fm_arbitrage_error_40020901' }, // sold out
  40021102: { text: 'fm_arbitrage_invest_error_40021102' }, // balance too low
  40021103: { text: 'fm_arbitrage_invest_error_40021103' }, // below the minimum
  40021107: { text: 'trading_search_not_enough_qoute_text' }, // all suitable products are sold out
  40021108: { text: 'ordering_none_available_code_40021108' }, // no product for this amount
  40300100: { text: 'trade_error_DCFM_quota_not_enough' },
  40400500: { text: 'trade_error_product_out_of_date' },
  40600100: { text: 'trade_error_params_out_of_date' },
  40600200: { text: 'trade_error_params_out_of_date' },
  50020299: insufficientBalance,
  50321498: { text: 'trading_search_maintenance_text' },

  // Red packets
  40301001: { text: 'red_packet_error_none' },
  40301003: { text: 'red_packet_error_limits' },
  40301004: { text: 'red_packet_error_day_limit' },
  40301005: { text: 'red_packet_error_own' },
  40301006: { text: 'red_packet_error_region' },
  40301007: { text: 'red_packet_error_coin' },

  // Posts and comments
  40300920: { text: 'feed_detail_comment_error_frequency_by_minute' },
  40300921: { text: 'feed_detail_comment_error_no_money_v2' }, // only for users with a balance
  40300922: { text: 'feed_detail_comment_error_black' }, // the user is banned from writing
  40300923: { text: 'feed_detail_comment_error_flow_disable' }, // commenting isn't allowed here
  40300924: { text: 'feed_detail_comment_error_content_more' },
  40300925: { text: 'feed_detail_comment_error_frequency_by_day' },
  // The text contains forbidden words or links.
  40300926: { text: 'feed_detail_comment_error_content_disable' },
  40300927: { text: 'feed_detail_comment_error_content_disable' },
  50001300: { text: 'feed_comment_delete_error' },

  // On-chain wallet
  40010200: { text: 'trade_wallet_error_40010200_invalid_address' },
  40010300: { text: 'trade_wallet_error_40010300_token_not_exist' },
  40010400: { text: 'trade_wallet_error_40010400_insufficient_balance' },
  40010500: { text: 'trade_wallet_error_40010500_duplicate_client_id' },
  40010600: { text: 'trade_wallet_error_40010600_rate_limited' },
  40010700: { text: 'trade_wallet_error_40010700_transaction_generating' },
  40010800: { text: 'trade_wallet_error_40010800_transaction_minded' }, // mined, so it is final
  40010900: { text: 'trade_wallet_error_40010900_execution_reverted' },
  40011000: { text: 'trade_wallet_error_40011000_transaction_cancelled' },
  40011100: { text: 'trade_wallet_error_40011100_transaction_error' },
  40011500: { text: 'trade_wallet_error_40011500_wallet_maintenance' },
};
