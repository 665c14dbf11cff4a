import { beforeEach, expect, test } from 'vitest';
import ofBots from '@/bot/texts/en.json';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import ofOrders from '@/order/texts/en.json';
import { ParseErrorUtils } from './ParseErrorUtils';

// Among the codes of trade errors, only 7 has a text here.
const texts: Record<string, string> = { ...ofOrders, ...ofBots, trade_error_code_7: 'Seven' };
/** Returns "<id>" for an existing text, and the plain id for a missing one. Throws if a text that must exist is missing. */
const t = (id: string, values?: object) => {
  if (!(id in texts) && !/_code_|close_reason_by/.test(id)) throw new Error(`no text ${id}`);
  return id in texts ? `<${id}${values ? JSON.stringify(values) : ''}>` : id;
};
const error = (code: number, message = 'server text', data: unknown = {}) => ({ code, message, data });
const errorUtils = ParseErrorUtils;

beforeEach(() =>
  setDependenciesForTests('http://127.0.0.1', {
    localizeError: (failure) =>
      failure.code === 'BOT_ORDER_CLOSED_REASON_LOSS_STOP' ? { ...failure, message: 'Stop loss' } : failure,
  }),
);

const create = (failure: unknown, type: 'grid' | 'gridFuture' = 'grid') =>
  // In place of coin names, "1 BTC" and "5 USDT" show which one the text puts after a limit.
  errorUtils.parseCreateOrderError(type, failure, '1 BTC', '5 USDT', t);
/** Rejection of an amount below a limit: `code` names the limit, `msg` is its value. */
const low = (code: string) => ({ response: { reason: 'create failed low', code, msg: 'min' } });

test.each([
  [create(error(7, 'MIN_NOTIONAL')), '<trade_error_less_than_min_quantity>'],
  [create(error(7)), '<trade_error_code_7>'],
  [create({ response: { msg: 'Not enough balance' } }), '<trade_error_insufficient_balance>'],
  [create({ message: 'Network request failed' }), '<trade_error_network>'],
  // The code identifies connection errors, as the message can be in any language.
  [create({ code: 'ERR_NETWORK', message: 'Keine Verbindung' }), '<trade_error_network>'],
  [create(low('lowAmount')), '<trade_error_low_amount{"text":"min 1 BTC"}>'],
  [create(low('lowQuoteAmount')), '<trade_error_low_cost{"text":"min 5 USDT"}>'],
  [create(error(8)), '<trade_error_unknown{"code":"8","text":"server text"}>'],
  [create(undefined), '<trade_error_unknown{"code":"-1","text":"unknow"}>'],
  [create(error(8), 'gridFuture'), '<lib_ui_future_create_unknown_error>'],
])('explains a failed creation as %s', (text, expected) => expect(text).toBe(expected));

test.each([
  ['grid', 'canceled', 'user_cancel', 'order_msg_user_cancel'],
  ['grid', 'canceled', 'nonsense', 'order_status_error_appear'],
  // A bot that ended without a reason has completed normally.
  ['grid', 'canceled', undefined, 'order_status_traded'],
  ['fsa', 'canceled', 'force_liquidation', 'future_order_liquidated'],
  ['futures_smart_trade', 'canceled', 'TRAIL', 'title_track_order'],
  ['twap', 'filled', undefined, 'order_status_traded'],
  ['twap', 'canceled', 'user_cancel', 'order_status_canceled'],
  ['twap', 'canceling', undefined, 'order_status_canceling'],
] as const)('a %s with the state %s and the reason %s has the text id %s', (type, status, reason, id) => {
  expect(errorUtils.queryOrderErrorMessage(type, status, reason)).toBe(id);
});

test('explains the reason for a closing with the text of the server, if there is one', () => {
  expect(errorUtils.queryOrderErrorMessageLocal('grid', 'canceled', 'loss_stop', t)).toBe('Stop loss');
  expect(errorUtils.queryOrderErrorMessageLocal('grid', 'canceled', 'user_cancel', t)).toBe(
    '<order_msg_user_cancel>',
  );
  expect(errorUtils.queryOrderErrorMessageLocal('grid', 'canceled', 'other', t)).toBe(
    '<order_status_error_normal>',
  );
  expect(errorUtils.queryOrderErrorMessageLocal('twap', 'canceled', 'other', t)).toBe(
    '<order_status_canceled>',
  );
});

// Error codes: -20002 is insufficient funds, -30002 not allowed at present, and -30004 an invalid amount. -50005: the position
// in a pair can't be closed at the moment.
test.each([
  [errorUtils.getTransferErrorMessage('profit', error(-20002), t, 'out'), '<transfer_profit_error_20002>'],
  [
    errorUtils.getTransferErrorMessage('margin', error(-20002), t, 'in'),
    '<grid_err_error_manual>server text',
  ],
  [
    errorUtils.getTransferErrorMessage('investment', error(-30004, '', { max_amount: 5 }), t, 'in'),
    '<fsa_order_add_position_max{"max":5,"quote":"USDT"}>',
  ],
  [
    errorUtils.getTransferErrorMessage(
      'investment',
      error(-30004, '', { max_amount: '0.05' }),
      t,
      'in',
      'BTC',
    ),
    '<fsa_order_add_position_max{"max":"0.05","quote":"BTC"}>',
  ],
  [errorUtils.getTransferErrorMessage('profit', error(-30004), t, 'in'), '<transfer_profit_error_30004>'],
  [errorUtils.getTransferErrorMessage('profit', error(-30002), t, 'in'), '<transfer_profit_error_30002>'],
  [
    errorUtils.queryFsaOperationError('margin', 'too_much_amount', t),
    '<Error_too_much_amount_margin_withDrawn>',
  ],
  [errorUtils.queryFsaOperationError('profit', 'own words', t), 'own words'],
  [errorUtils.queryFMOperationError(error(40021102), t, 'Redeem'), '<fm_arbitrage_redeem_error_40021102>'],
  [errorUtils.queryFMOperationError(error(1), t, 'Invest'), '<grid_err_error_manual>server text'],
  [
    errorUtils.parseOrderCancelError(error(-50005, '', { base: 'BTC', quote: 'USDT' }), t),
    '<fsa_cancel_error_50{"symbol":"BTC/USDT"}>',
  ],
  [errorUtils.parseOrderCancelError(error(1), t), 'server text'],
  [errorUtils.parseOrderCancelError(error(-50005), t), 'server text'],
  [errorUtils.translateGridErrMsgTitle('TAKEOVER', t), '<order_canceled_by_takeover_title>'],
])('explains a failed operation as %s', (text, expected) => expect(text).toBe(expected));

test('uses the default texts for a closing reason without its own', () => {
  expect(errorUtils.getOrderCloseReasonConfig({ reason_by: 'stop loss', $st: t })).toMatchObject({
    isDefault: true,
    enableDialog: true,
    config: { reason_by: 'stop loss', name: '<trading_bot_close_reason_by_name_default>' },
  });
  // This reason only has a name, and no title, so there is no dialog.
  texts.trading_bot_close_reason_by_name_stop_loss = 'Stop loss';
  expect(errorUtils.getOrderCloseReasonConfig({ reason_by: 'stop loss', $st: t })).toMatchObject({
    isDefault: false,
    enableDialog: false,
  });
});
