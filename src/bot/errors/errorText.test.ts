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
const {
  parseCreateOrderError,
  queryOrderErrorMessage: stateTextId,
  queryOrderErrorMessageLocal: stateText,
  getTransferErrorMessage: rejectedTransferText,
  queryFsaOperationError: failedTransferText,
  queryFMOperationError: earnActionErrorText,
  parseOrderCancelError,
  translateGridErrMsgTitle: gridErrorTitle,
  getOrderCloseReasonConfig: closeReasonTexts,
} = ParseErrorUtils;

beforeEach(() =>
  setDependenciesForTests('http://127.0.0.1', {
    localizeError: (failure) =>
      failure.code === 'BOT_ORDER_CLOSED_REASON_LOSS_STOP' ? { ...failure, message: 'Stop loss' } : failure,
  }),
);

const create = (failure: unknown, type: 'grid' | 'gridFuture' = 'grid') =>
  parseCreateOrderError(type, failure, 'BTC', 'USDT', t);
/** Rejection of an amount below the minimum, which is `msg`. `code` says whether that is in the base or the quote coin. */
const tooLow = (code: string, msg: string) => ({ response: { reason: 'create failed low', code, msg } });

test.each([
  [create(error(7, 'MIN_NOTIONAL')), '<trade_error_less_than_min_quantity>'],
  [create(error(7)), '<trade_error_code_7>'],
  [create({ response: { msg: 'Not enough balance' } }), '<trade_error_insufficient_balance>'],
  [create({ message: 'Network request failed' }), '<trade_error_network>'],
  // The code identifies connection errors, as the message can be in any language.
  [create({ code: 'ERR_NETWORK', message: 'Keine Verbindung' }), '<trade_error_network>'],
  [create(tooLow('lowAmount', '0.001')), '<trade_error_low_amount{"text":"0.001 BTC"}>'],
  [create(tooLow('lowQuoteAmount', '5')), '<trade_error_low_cost{"text":"5 USDT"}>'],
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
  expect(stateTextId(type, status, reason)).toBe(id);
});

test('explains the reason for a closing with the text of the server, if there is one', () => {
  expect(stateText('grid', 'canceled', 'loss_stop', t)).toBe('Stop loss');
  expect(stateText('grid', 'canceled', 'user_cancel', t)).toBe('<order_msg_user_cancel>');
  expect(stateText('grid', 'canceled', 'other', t)).toBe('<order_status_error_normal>');
  expect(stateText('twap', 'canceled', 'other', t)).toBe('<order_status_canceled>');
});

test.each([
  // Insufficient funds. There is no text of its own for margin, so the server's message is shown.
  ['profit', 'out', error(-20002), '<transfer_profit_error_20002>'],
  ['margin', 'in', error(-20002), '<grid_err_error_manual>server text'],
  // Not allowed at present.
  ['profit', 'out', error(-30002), '<transfer_profit_error_30002>'],
  // An invalid amount. For investments, the server can return the maximum.
  ['profit', 'in', error(-30004), '<transfer_profit_error_30004>'],
  [
    'investment',
    'in',
    error(-30004, '', { max_amount: 5 }),
    '<fsa_order_add_position_max{"max":5,"quote":"USDT"}>',
  ],
] as const)('explains a rejected transfer of %s (%s) after %o', (type, direction, failure, expected) =>
  expect(rejectedTransferText(type, failure, t, direction)).toBe(expected),
);

test('shows the maximum of a transfer in its coin', () => {
  const failure = error(-30004, '', { max_amount: '0.05' });
  expect(rejectedTransferText('investment', failure, t, 'in', 'BTC')).toBe(
    '<fsa_order_add_position_max{"max":"0.05","quote":"BTC"}>',
  );
});

test('explains why an accepted transfer has failed, and returns unknown reasons unchanged', () => {
  expect(failedTransferText('margin', 'too_much_amount', t)).toBe('<Error_too_much_amount_margin_withDrawn>');
  expect(failedTransferText('profit', 'own words', t)).toBe('own words');
});

test("explains errors of earn products, and adds the server's message to unknown ones", () => {
  // The balance is too low, or the amount exceeds the investment.
  expect(earnActionErrorText(error(40021102), t, 'Redeem')).toBe('<fm_arbitrage_redeem_error_40021102>');
  expect(earnActionErrorText(error(1), t, 'Invest')).toBe('<grid_err_error_manual>server text');
});

test('explains why a bot could not be closed', () => {
  // The position in a pair can't be closed at the moment.
  const blockedPair = error(-50005, 'server text', { base: 'BTC', quote: 'USDT' });
  expect(parseOrderCancelError(blockedPair, t)).toBe('<fsa_cancel_error_50{"symbol":"BTC/USDT"}>');
  // The pair is missing.
  expect(parseOrderCancelError(error(-50005), t)).toBe('server text');
  expect(parseOrderCancelError(error(1), t)).toBe('server text');
});

test('returns the title for a grid that has stopped because of an error', () =>
  expect(gridErrorTitle('TAKEOVER', t)).toBe('<order_canceled_by_takeover_title>'));

test('uses the default texts for a closing reason without its own', () => {
  expect(closeReasonTexts({ reason_by: 'stop loss', $st: t })).toMatchObject({
    isDefault: true,
    enableDialog: true,
    config: { reason_by: 'stop loss', name: '<trading_bot_close_reason_by_name_default>' },
  });
  // This reason only has a name, and no title, so there is no dialog.
  texts.trading_bot_close_reason_by_name_stop_loss = 'Stop loss';
  expect(closeReasonTexts({ reason_by: 'stop loss', $st: t })).toMatchObject({
    isDefault: false,
    enableDialog: false,
  });
});
