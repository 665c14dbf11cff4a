import { expect, test } from 'vitest';
import { taskErrorOf, taskErrorText } from './taskErrors';
import { bonusResultOf } from './taskResults';

const done = { register_success: true, collect_success: true, user_bonus_id: '7', failed_info: {} };
const rejectedResponse = (collect_fail_reason: string, register_fail_reason = '') => ({
  failed_info: { collect_fail_reason, register_fail_reason },
});

test.each([
  [done, { state: 'success', bonus_id: '7' }],
  // A bonus can be used for one bot only, so an order id means that it was used.
  [
    { ...done, hm_order_id: '12' },
    { state: 'failed', btnType: 'gotoOrderDetails', order_id: '12' },
  ],
  // Both reasons are known. The text is that of the first one in the app's list of errors.
  [
    rejectedResponse('need_kyc', 'need_deposit'),
    { text: 'bonus_funds_activity_error_need_kyc', btnType: 'gotoKycPage' },
  ],
  // Errors are found by the start of a reason. `failedInfo` contains all reasons, for support.
  [
    rejectedResponse('1006_error_region_x', '1007_not_enough'),
    {
      text: 'bonus_funds_activity_error_region_failed',
      failedInfo: ['1006_error_region_x', '1007_not_enough'],
    },
  ],
  [
    rejectedResponse('exist_not_used_bonus'),
    { text: 'bonus_funds_activity_error_bonus_exit', btnType: 'bonusDetail' },
  ],
  // Only the first deposit counts for this bonus, so a further one wouldn't help.
  [rejectedResponse('first_deposit_not_enough'), { text: 'bonus_first_deposit_small', btnType: undefined }],
  // Without a known reason, the text is a general one, which isn't only for check-ins.
  [{}, { state: 'failed', text: 'bonus_funds_check_in_activity_error', failedInfo: [] }],
])('parses the response %j of a bonus task', (response, result) => {
  expect(bonusResultOf(response)).toMatchObject(result);
});

// Support needs the code of unknown errors, and of those that the list of errors marks with `needsCode`.
test.each([
  ['1006_error_region', true],
  ['unheard_of', true],
  ['only_invited', false],
  ['need_kyc', false],
])('the error text for the reason %s contains the code for support: %s', (reason, isCodeShown) => {
  expect(taskErrorText(taskErrorOf([reason])).endsWith(`\nError Code: ${reason}`)).toBe(isCodeShown);
});

test('check-in tasks have their own texts, and a general one for uncollected bonuses', () => {
  expect(bonusResultOf(rejectedResponse('need_kyc'), 'checkIn')).toMatchObject({
    text: 'bonus_funds_activity_check_in_error_need_kyc',
    btnType: 'gotoKycPage',
  });
  expect(bonusResultOf(rejectedResponse('exist_not_collect_bonus'), 'checkIn')).toMatchObject({
    text: 'bonus_funds_check_in_activity_error',
  });
});
