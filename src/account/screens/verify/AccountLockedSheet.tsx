import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import type { AppSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { DateTexts } from '@/network/date/DateFormatter';
import { lockedText } from '../../errors/lockedText';
import { VerifyCodeAction } from '../../verification/vocabulary/VerifyCodeAction';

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
        content={lockedText(st, failure, action === VerifyCodeAction.login, dates)}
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
