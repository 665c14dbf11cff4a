/*
 * Runs the pages for the list, the details and the receipts of payments against a mocked network.
 * `respond` answers requests from `records`, which a test can replace midway to simulate a change
 * on the server, and `requests` logs what was asked. Picking, uploading and downloading files are
 * mocked as well, so each test decides whether they succeed, fail or stay pending.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { Observable, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { downloadEncryptFile } from '@/card/documents/downloadEncryptFile';
import { uploadEncryptFile } from '@/card/documents/uploadEncryptFile';
import { pickPictures } from '@/component/picture/pickPictures';
import { Network } from '@/network/request/Network';
import PayCardOrderDetail from './PayCardOrderDetail';
import PayCardTransactions from './PayCardTransactions';
import PayCardVoucher from './PayCardVoucher';

// Vitest moves these calls above the imports, so the pages get the mocks too. A bare `vi.fn()`
// returns undefined, so a test that reaches one of them has to set its result first.
vi.mock('@/component/picture/pickPictures', () => ({ pickPictures: vi.fn() }));
vi.mock('@/card/documents/uploadEncryptFile', () => ({ uploadEncryptFile: vi.fn() }));
vi.mock('@/card/documents/downloadEncryptFile', () => ({ downloadEncryptFile: vi.fn() }));

type Fields = Record<string, unknown>;

const payment = {
  card_id: '5',
  card_number: '4321',
  merchant_name: 'Harbour Grocers',
  create_at: new Date(2026, 11, 3).getTime(),
  status: 'SUCCESS',
  amount: '10',
  coin: 'USDT',
  fee_amount: '0.1',
  cross_fee_amount: '0.5',
  atm_withdraw_fee_amount: '0',
  // Amount charged to the account, which is displayed without its sign.
  account_markup_amount: '-10',
  account_currency: 'USD',
  origin_amount: '9',
  origin_currency: 'EUR',
};
// The issuers' records have different fields. `txn_type` is C for payments, R for refunds and A for later repayments.
const visa = { ...payment, tx_id: '1', tx_type: 'PAYMENT' };
/**
 * Contains its own total, so the app shows 10.6 as recorded instead of adding up the amount and
 * the fees.
 */
const master = { ...payment, txn_id: '1', txn_type: 'C', total_amount: '10.6', total_amount_coin: 'USDT' };

let records: Fields[] = [];
const requests: [path: string, data: Fields][] = [];
/**
 * Tells the requests apart by path and by data: the list of cards, a single payment if there is an
 * id, or else a page of payments. An unknown id gives undefined. Filters in the request are
 * ignored, so a test has to set `records` to what the server would return.
 */
const respond = (path: string, data: Fields): unknown => {
  if (path === 'card/list')
    return { list: [{ card_id: '5', card_type: 'NORMAL', status: 'ACTIVE', is_owner: true }] };
  // The two issuers name their id differently, here as in the records.
  const id = data.tx_id ?? data.txn_id;
  if (id) return records.find((record) => id === (record.tx_id ?? record.txn_id));
  // "0" means that there is no further page.
  return { records, page_cursor: '0', list: [] };
};
beforeEach(() => {
  // Nothing listens at this address: the responses are mocked.
  signInForTests('http://127.0.0.1:9', {});
  records = [visa];
  // Empties the array in place, as the constant can't be reassigned.
  requests.length = 0;
  vi.spyOn(Network, 'get').mockImplementation(({ url, data }) => {
    // Removes the start of the address, so that tests can compare short paths such as
    // "card/transactions".
    const path = url.replace(/.*straitsXHost\//, '');
    requests.push([path, data as Fields]);
    return of(respond(path, data as Fields) as never);
  });
});

const pageText = () => document.body.textContent ?? '';

test('groups payments by month, and filters them by month and kind', async () => {
  // Two payments in December and a refund on 30 November, so the list needs two month headers.
  records = [
    visa,
    { ...visa, tx_id: '2', status: 'FAIL', merchant_name: 'Piano House' },
    { ...visa, tx_id: '3', tx_type: 'REFUND', create_at: new Date(2026, 10, 30).getTime() },
  ];
  const pages = { Home: () => 'Home', PayCardTransactions };
  const user = await openPageForTests(pages, 'PayCardTransactions', { card_id: '5' });
  const rows = await screen.findAllByRole('link');
  expect(rows.map((row) => row.textContent)).toEqual([
    // The amount of 10, and fees of 0.1 and 0.5.
    expect.stringContaining('−10.60 USDT'),
    // No sign, as no money was moved.
    expect.stringMatching(/House10.60 USDT/),
    expect.stringContaining('+10.60 USDT'),
  ]);
  // The order in the pattern also proves that each header stands above its own payments.
  expect(pageText()).toMatch(/December 2026.*Piano House.*November 2026.*Refunded/);

  await user.click(screen.getByRole('button', { name: 'Filter' }));
  await user.click(await screen.findByRole('radio', { name: 'Refund' }));
  // Set before the filter is applied, so that the request it causes finds nothing and the page
  // shows its text for an empty result.
  records = [];
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findByText('No payments like these');
  // Filtering happens on the server: the chosen chip is sent as `tx_type`. `toEqual` ignores keys
  // that are undefined, so this also holds if the unused times are passed as undefined.
  expect(requests.at(-1)).toEqual(['card/transactions', { card_id: '5', tx_type: 'REFUND', limit: 20 }]);
  // The payment is back before the filter is removed, because the header with the month only
  // appears with a record.
  records = [visa];
  await user.click(screen.getByRole('button', { name: 'Show all payments' }));
  await user.click(await screen.findByRole('button', { name: /December 2026, choose a month/ }));
  // The month picker starts at the current month, whatever the list shows.
  await user.click(await screen.findByRole('button', { name: 'Show month' }));
  const now = new Date();
  const start_time = new Date(now.getFullYear(), now.getMonth()).getTime();
  // In December, `getMonth() + 1` is 12, which `Date` turns into January of the next year.
  // Subtracting 1 gives the last millisecond of the month.
  const end_time = new Date(now.getFullYear(), now.getMonth() + 1).getTime() - 1;
  await waitFor(() => expect(requests.at(-1)?.[1]).toMatchObject({ start_time, end_time }));
});

/**
 * Points to the payment with the id "1". Its own total of 4 replaces the one copied from `master`,
 * so it is a partial refund of the 10.6.
 */
const refund = { ...master, txn_id: '2', txn_type: 'R', related_txn_id: '1', total_amount: '4' };

// Each case has a name, the opened record, the record related to it, and the texts that must and
// must not be on the page. Links exist in both directions: a refund names its payment, and a
// payment names its refund or later repayment. The type of the related record decides which text
// is shown.
test.each<[string, Fields, Fields | undefined, texts: string[], absentTexts: string[]]>([
  [
    'shows the reason of a declined payment, in English if there is no translation',
    {
      ...master,
      status: 'FAIL',
      reason_map: { en: 'Too much', fi: 'Liikaa' },
      // With any text, the page links to the countries where cards can't be used.
      restricted_country_reason: 'X',
    },
    undefined,
    ['Too much', "Where cards can't be used", 'Not charged', '9 EUR', '10 USD'],
    ['Liikaa', 'Receipts', '-10'],
  ],
  [
    'links a refund to the original payment',
    refund,
    master,
    ['+4 USDT', 'Original payment'],
    ['Returned', 'Receipts'],
  ],
  [
    'links a payment to its refund, and to its cashback',
    { ...master, related_txn_id: '2', rebate: '0.25' },
    refund,
    ['−10.60 USDT', 'Returned 4 USDT', 'You earned $0.25 cashback', 'Receipts'],
    ['Original payment'],
  ],
  [
    'shows a later repayment',
    { ...master, related_txn_id: '2' },
    { ...refund, txn_type: 'A' },
    // A title and its value, which have no space between them in the page's text.
    ['Later chargeRepaid 4 USDT'],
    ['Returned'],
  ],
  [
    'shows the state of a refund that has not arrived, and no cashback for a declined payment',
    { ...master, status: 'FAIL', related_txn_id: '2', rebate: '0.25' },
    { ...refund, status: 'PENDING' },
    ['On its way back 4 USDT'],
    ['Returned', 'cashback'],
  ],
  [
    "doesn't call the payment of a failed refund uncharged",
    { ...refund, status: 'FAIL' },
    master,
    ['Refund failed', 'Original payment'],
    ['Not charged'],
  ],
  [
    'links no refund to another refund',
    refund,
    { ...refund, txn_id: '1' },
    ['+4 USDT'],
    ['Original payment', 'Returned'],
  ],
])('%s', async (_, record, related, texts, absentTexts) => {
  // Both records can be found by their id, so the page can load the related one with a separate
  // request.
  records = related ? [related, record] : [record];
  const params = { issuer: 'MASTER', id: record.txn_id };
  await openPageForTests({ Home: () => 'Home', PayCardOrderDetail }, 'PayCardOrderDetail', params);
  // Waits for all the texts, because the related payment arrives after the page has opened.
  await waitFor(() => texts.forEach((text) => expect(pageText()).toContain(text)));
  // Checked only after the expected texts are there. On a page that is still loading, these checks
  // would pass without proving anything.
  for (const text of absentTexts) expect(pageText()).not.toContain(text);
});

test('shows each partial refund of a payment', async () => {
  // Names only the refund "3". The refund "2" is known only through its own `related_txn_id`, so
  // the page can't rely on the payment's link alone.
  const refundedPayment = { ...master, related_txn_id: '3' };
  records = [
    refundedPayment,
    refund,
    { ...refund, txn_id: '3', total_amount: '1.5' },
    // Belongs to another payment.
    { ...refund, txn_id: '4', related_txn_id: '9' },
  ];
  const params = { issuer: 'MASTER', id: '1' };
  await openPageForTests({ Home: () => 'Home', PayCardOrderDetail }, 'PayCardOrderDetail', params);
  await screen.findByText('Returned 4 USDT');
  // Two, not three: the mocked list also returns the refund "4", which the page has to leave out
  // because it belongs to the payment "9".
  expect(screen.getAllByText(/^Returned/)).toHaveLength(2);
});

// The form must not lose a receipt because of a failure elsewhere. The download of the old file,
// one of two uploads and the first save all fail here, and the second save still succeeds with the
// same form.
test('saves uploaded receipts together with the existing ones, even if those failed to load', async () => {
  records = [
    { ...visa, reimb_voucher_remark: 'Team', reimb_voucher_file: [{ file_key: 'old', file_name: 'a.jpg' }] },
  ];
  vi.mocked(downloadEncryptFile).mockRejectedValue(new Error('late'));
  const picture = (filename: string) => ({ path: `data:${filename}`, filename, size: 9 });
  vi.mocked(pickPictures).mockResolvedValue([picture('b.jpg'), picture('c.jpg')]);
  // One of the two uploads fails, and so does the first attempt to save.
  vi.mocked(uploadEncryptFile).mockImplementation(({ filename }) =>
    filename === 'b.jpg' ? throwError(() => new Error('lost')) : of({ file_key: 'new', file_name: filename }),
  );
  // The code in the error leads to the specific message expected below, instead of a general one.
  const post = vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: 511_019 })));
  const user = await openPageForTests({ Home: () => 'Home', PayCardVoucher }, 'PayCardVoucher', {
    issuer: 'VISA',
    id: '1',
  });
  // The existing receipt can't be displayed, but is kept.
  await screen.findByText('Try again');
  await user.click(screen.getByRole('button', { name: 'Add photo' }));
  await screen.findByText("That didn't work. Try again.");
  await user.click(screen.getByRole('button', { name: 'Save receipts' }));
  await screen.findByText("You can't add receipts to this payment.");
  // The whole list is sent, with the old receipt first and the new one after it. The failed b.jpg
  // is missing, and the remark is sent along although it wasn't edited.
  expect(post.mock.calls.at(-1)?.[0]).toMatchObject({
    data: {
      tx_id: '1',
      op_type: 'ALL_SAVE',
      reimb_voucher_remark: 'Team',
      reimb_voucher_file: [
        { file_key: 'old', file_name: 'a.jpg' },
        { file_key: 'new', file_name: 'c.jpg' },
      ],
    },
  });
  // The form is still open after the rejected save, so pressing the button again is enough. Home
  // appears once the page has closed.
  post.mockReturnValue(of({}));
  await user.click(screen.getByRole('button', { name: 'Save receipts' }));
  await screen.findByText('Home');
});

test('opens the form again if another device has changed the receipts', async () => {
  records = [{ ...visa, reimb_voucher_remark: 'Team' }];
  const user = await openPageForTests({ Home: () => 'Home', PayCardVoucher }, 'PayCardVoucher', {
    issuer: 'VISA',
    id: '1',
  });
  await user.type(await screen.findByDisplayValue('Team'), '!');
  // Changes the stored remark while the form holds the unsaved text "Team!". Saving must notice
  // that the record no longer matches the one the form was opened with.
  records = [{ ...visa, reimb_voucher_remark: 'Family' }];
  await user.click(screen.getByRole('button', { name: 'Save receipts' }));
  await screen.findByText(/^Something changed/);
  // The form now shows the other device's remark, so the unsaved edit is gone and nothing was
  // overwritten.
  expect(await screen.findByDisplayValue('Family')).toBeTruthy();
});

test("receipts can't be saved while a photo is being uploaded", async () => {
  vi.mocked(pickPictures).mockResolvedValue([{ path: 'data:a', filename: 'a.jpg', size: 9 }]);
  // Never emits or completes, so the upload stays pending for the whole test.
  vi.mocked(uploadEncryptFile).mockReturnValue(new Observable());
  const params = { issuer: 'VISA', id: '1' };
  const user = await openPageForTests({ Home: () => 'Home', PayCardVoucher }, 'PayCardVoucher', params);
  await user.click(await screen.findByRole('button', { name: 'Add photo' }));
  const button = await screen.findByRole('button', { name: 'Uploading…' });
  // The save button itself changes its name during an upload, so no second button may be left that
  // could still save.
  expect(within(document.body).queryByRole('button', { name: 'Save receipts' })).toBeNull();
  expect(button.getAttribute('aria-disabled')).toBe('true');
});
