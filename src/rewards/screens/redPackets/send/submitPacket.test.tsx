/*
 * Tests the sending of packets together with the form that prepares them. The service for
 * verification and the network are mocked, while the confirmation and the alerts are really
 * rendered by the two hosts, so a test starts `submit`, presses "Send it" and then awaits the
 * outcome. `records` plays the server's list of sent packets, which a test fills to decide whether
 * a lost request is found. Requests without an answer are remembered beyond a single test, so a
 * new test of sending needs an amount that no other one uses.
 */
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import * as navigation from '@/base/route/navigation';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { packetsKey } from '@/rewards/redPackets/packets';
import type { SendableCoin } from '@/rewards/redPackets/sendable';
import type { PacketRequest } from '@/rewards/redPackets/sendPacket';
import { submitPacket } from './submitPacket';
import { usePacketForm } from './usePacketForm';

/** Tests use different amounts, as the app recognizes repeated packets by their amount. */
const packetRequest: PacketRequest = {
  coin: 'USDT',
  total_amount: '50',
  total_count: 5,
  gift_box_type: 'random',
  expiration_period: day,
  wishing: 'For you',
  invitation_code: '',
};
/**
 * Each subscription gets the error anew, so one constant serves all tests. `isUnknown` marks that
 * the request may have reached the server, unlike the rejections in the last test.
 */
const lostResponse = throwError(() => ({ code: -1, message: '', isUnknown: true }));

/**
 * Kept outside of the spy, so that a test can read which parameters were submitted for
 * verification.
 */
const openTransaction = vi.fn<typeof AccountService.generateMfaParams>();
const navigate = vi.fn<(name: string, params?: object) => void>();
/** The user's sent packets in the mocked response. */
let records: object[] = [];

beforeEach(() => {
  // The fake clock also advances with real time. Otherwise `findBy…` and `waitFor`, which poll
  // with timers, could wait forever. Tests can still skip seconds at once.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  setDependenciesForTests('http://127.0.0.1:9');
  records = [];
  // Drops the calls of the previous test, which would break the exact comparisons of the opened
  // pages.
  navigate.mockReset();
  openTransaction.mockReset().mockReturnValue(of({ txn_id: 't1', verify_items: [] }));
  vi.spyOn(AccountService, 'generateMfaParams').mockImplementation(openTransaction);
  vi.spyOn(navigation, 'navigate').mockImplementation(navigate as typeof navigation.navigate);
  // Reads `records` at each call, so a test can still assign a new list after the request was
  // sent.
  vi.spyOn(Network, 'get').mockImplementation(() => of({ list: records }) as never);
  render(
    <>
      <SheetHost />
      <OverlayHost />
    </>,
  );
});
afterEach(() => {
  // Closing sheets updates the rendered `SheetHost`, hence `act`.
  act(discardSheets);
  vi.useRealTimers();
});

/** Omits the user's limits. The value in USD is only displayed. */
const submit = (request: PacketRequest) => submitPacket(request, { value: 50 });
/**
 * Waits for the button, as the confirmation appears only some time after `submit` was called.
 */
const press = async (name: string) => fireEvent.click(await screen.findByLabelText(name));
/** Mocks the packet service, and returns the requests that it receives. */
const mockPacketService = (respond: (body: Record<string, unknown>) => unknown) =>
  vi
    .spyOn(Network, 'post')
    .mockImplementation((({ data }: { data: Record<string, unknown> }) => respond(data)) as never);

test('verifies and sends the request that was confirmed', async () => {
  const post = mockPacketService(() => of({ gift_box_token: 'CALMWATERS22' }));
  const outcome = submit(packetRequest);
  await screen.findByText('50 USDT');
  await press('Send it');
  expect(await outcome).toMatchObject({ status: 'accepted', reply: 'CALMWATERS22' });
  const { biz_params } = openTransaction.mock.calls[0]?.[0] ?? {};
  // The id is generated while sending, so only its type can be checked.
  expect(biz_params).toEqual({ ...packetRequest, client_order_id: expect.any(String) });
  // The body has to equal the verified parameters, including the id, plus the transaction. A
  // difference would mean that something else was sent than what was verified.
  expect(post.mock.calls.map(([{ data }]) => data)).toEqual([{ ...(biz_params as object), txn_id: 't1' }]);
  expect(navigate).toHaveBeenCalledExactlyOnceWith('RedPacketCreateResult', {
    redPacketToken: 'CALMWATERS22',
  });
});

// Each row has the end of the test's name, the amount, the expected status and the pages that are
// opened.
test.each([
  [
    'is among the sent packets',
    '51',
    'accepted',
    [['RedPacketCreateResult', { redPacketToken: 'GREENCANDLES' }]],
  ],
  ['can’t be found', '52', 'unknown', []],
])('sends a packet once if its response is lost and it %s', async (_, total_amount, expected, opened) => {
  const post = mockPacketService(({ client_order_id }) => {
    // The record can't be prepared earlier, because the id that links it to the request is first
    // seen here.
    if (expected === 'accepted') records = [{ client_order_id, gift_box_token: 'GREENCANDLES' }];
    return lostResponse;
  });
  const outcome = submit({ ...packetRequest, total_amount });
  await press('Send it');
  // The clock may be advanced only after the request has left. Otherwise the 12 seconds could pass
  // before the search begins.
  await vi.waitFor(() => expect(post).toHaveBeenCalled());
  // Longer than the search for the result of a lost request.
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  expect(await outcome).toMatchObject({ status: expected });
  // The search may only read. A second post could pay for a second packet.
  expect(post).toHaveBeenCalledOnce();
  expect(navigate.mock.calls).toEqual(opened);
  expect(screen.queryAllByText('It may have been sent')).toHaveLength(expected === 'unknown' ? 1 : 0);
});

// The token tells which packet the second attempt ended with: GREENCANDLES is the first one, found
// by its record, and CALMWATERS22 can only come from a new post.
test.each([
  // A sender who has opened the packet, too, sees it as "transferred".
  ['finds the first one while it can be opened', '56', 'transferred', 'GREENCANDLES'],
  ['finds the first one after it was emptied', '58', 'received', 'GREENCANDLES'],
  ['sends a new one after the first has expired', '57', 'returned', 'CALMWATERS22'],
])('after a lost response, the same packet again %s', async (_, total_amount, settle_state, expected) => {
  const post = mockPacketService(() => lostResponse);
  const first = submit({ ...packetRequest, total_amount });
  await press('Send it');
  await vi.waitFor(() => expect(post).toHaveBeenCalled());
  // Longer than the search for the result of a lost request.
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  expect(await first).toMatchObject({ status: 'unknown' });
  // The record needs the id of the first attempt, as the second one is matched with it.
  const { client_order_id } = post.mock.calls[0]![0].data as Record<string, unknown>;
  records = [{ client_order_id, gift_box_token: 'GREENCANDLES', settle_state }];
  mockPacketService(() => of({ gift_box_token: 'CALMWATERS22' }));
  // The same coin, amount, count and type give the same `packetDedupeKeyOf`, which makes this a
  // repetition.
  const second = submit({ ...packetRequest, total_amount });
  await press('Send it');
  expect(await second).toMatchObject({ status: 'accepted', reply: expected });
});

test('changing the kind of packet back and forth keeps the exact amount, unless the form was cleared', () => {
  const rows = [{ base: 'USDT', available: '100' }] as SendableCoin[];
  const { result } = renderHook(() => usePacketForm(rows));
  const form = () => result.current;
  // `chooseKind` works with the fields of the render it comes from, so each step has its own `act`
  // and gets the functions anew through `form()`.
  act(() => form().updateFields({ count: '3', money: '10' }));
  act(() => form().chooseKind('certain'));
  // 10 divided by 3 shares, rounded down to 8 decimals.
  expect(form().fields.money).toBe('3.33333333');
  // Neither the amount nor the count was edited since the conversion from 10 to 3.33333333, so the
  // stored 10 returns. Multiplying would give 9.99999999.
  act(() => form().chooseKind('random'));
  expect(form().fields.money).toBe('10');
  act(() => form().chooseKind('certain'));
  // 2 differs from the converted 3.33333333, so the stored 10 no longer applies and the next
  // change has to calculate.
  act(() => form().updateFields({ money: '2' }));
  act(() => form().chooseKind('random'));
  // 3 shares of 2.
  expect(form().fields.money).toBe('6');
  act(() => form().clear());
  // Clearing keeps the type `random`, so this is a real change of type, and it has to leave the
  // empty amount empty.
  act(() => form().chooseKind('certain'));
  expect(form().fields.money).toBe('');
});

test.each([
  // The attempt to send asks for the verification.
  [0, '0', undefined],
  [1, '5', 'You can still send packets worth 5 USDT today'],
])(
  'with identity level %i and %s USDT left today, the problem of a larger packet is: %s',
  async (kyc_level, day_left, problem) => {
    vi.spyOn(Network, 'get').mockImplementation(() => of({ kyc_level, day_left }) as never);
    await queries.refresh(packetsKey);
    // The price of 1 makes 10 USDT worth 10 USD, more than either daily limit. The balance of 100
    // is large enough not to cause a problem itself.
    const row = { base: 'USDT', available: '100', USDPrice: 1 } as SendableCoin;
    const { result } = renderHook(() => usePacketForm([row]));
    await act(async () => result.current.updateFields({ count: '1', money: '10' }));
    await vi.waitFor(() => expect(result.current.problems.money).toBe(problem));
  },
);

test('accepts a larger packet after the daily limit was renewed', async () => {
  let day_left = '5';
  vi.spyOn(Network, 'get').mockImplementation(() => of({ kyc_level: 1, day_left }) as never);
  await queries.refresh(packetsKey);
  const row = { base: 'USDT', available: '100', USDPrice: 1 } as SendableCoin;
  const { result } = renderHook(() => usePacketForm([row]));
  await act(async () => result.current.updateFields({ count: '1', money: '10' }));
  await vi.waitFor(() => expect(result.current.problems.money).toBeDefined());
  day_left = '1000';
  // Over a minute passes without any input. The form has to notice the new limit by itself.
  await act(() => vi.advanceTimersByTimeAsync(61_000));
  expect(result.current.problems.money).toBeUndefined();
});

test('a packet whose response was lost can be entered again, although it exceeds the remaining balance', async () => {
  mockPacketService(() => lostResponse);
  const outcome = submit({ ...packetRequest, total_amount: '54' });
  await press('Send it');
  // Longer than the search for the result of a lost request.
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  expect(await outcome).toMatchObject({ status: 'unknown' });
  // A balance of 1 is too small for both amounts below, so only the memory of the lost request can
  // make a difference.
  const row = { base: 'USDT', available: '1', USDPrice: 1 } as SendableCoin;
  const { result } = renderHook(() => usePacketForm([row]));
  const problemOf = async (money: string) => {
    // The count has to be 5 as in `packetRequest`, since it is part of the key that identifies a
    // repeated packet.
    await act(async () => result.current.updateFields({ count: '5', money }));
    return result.current.problems.money;
  };
  // Shows that the balance is still checked for a packet that wasn't sent before.
  expect(await problemOf('55')).toBeTruthy();
  // This packet may have been sent and may already have reduced the balance, so the balance isn't checked.
  expect(await problemOf('54')).toBeUndefined();
});

test.each([
  // Error codes can be numbers or texts.
  [40301003, /outside the limits/],
  ['40301004', /more than you can still send today/],
  [40301002, /needs a verified identity/],
])('shows the reason of a rejection, also without known limits: %s', async (code, expectedText) => {
  // The message says nothing useful, so the expected texts can only be chosen by the code.
  mockPacketService(() => throwError(() => ({ code, message: 'no' })));
  const outcome = submit({ ...packetRequest, total_amount: '53' });
  await press('Send it');
  expect(await outcome).toMatchObject({ status: 'rejected' });
  await screen.findByText(expectedText);
  expect(navigate).not.toHaveBeenCalled();
});
