import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import type { AppSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { DateTexts } from '@/network/date/DateFormatter';
import { readFailure } from '../../errors/accountFailure';
import { lockTimeText } from '../../errors/lockTimeText';
import { VerifyCodeAction } from '../../verification/vocabulary/VerifyCodeAction';

const aDay = 86_400;

const lockText = (st: Translate, failure: unknown, action: VerifyCodeAction, dates: DateTexts) => {
  const { lockTime } = readFailure(failure);
  if (!lockTime) return st('account_error_-1009');
  const end = Date.now() + lockTime * 1000;
  const values = {
    time: lockTimeText(st, lockTime),
    until: lockTime < aDay ? dates.hour_minute(end) : dates.year_minute(end),
  };
  return action === VerifyCodeAction.login
    ? st('account_locked_sign_in', values)
    : st('account_locked_other', values);
};

/** Tells that an account is locked after too many wrong answers, and until when. */
export const AccountLockedSheet = (
  sheet: AppSheet,
  st: Translate,
  theme: Theme,
  failure: unknown,
  action: VerifyCodeAction,
  dates: DateTexts,
) =>
  sheet.push({
    snapPoints: [320],
    content: (
      <SheetContentWrap
        theme={theme}
        title={st('account_locked_title')}
        content={lockText(st, failure, action, dates)}
        cancelButton={st('dw_warning_contact')}
        onCancel={() => {
          sheet.dismissAll();
          navigate('SupportPage');
        }}
        confirmButton={st('got_it_title')}
        onConfirm={sheet.dismissAll}
      />
    ),
  });
