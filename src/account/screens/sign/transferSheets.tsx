import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import type { Theme } from '@/base/theme/theme';
import { Commons } from '@/component/link/Commons';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { Constants } from '@/platform/build/constants';
import { linkPlaceholder, TextWithLinks } from './components/TextWithLinks';

const urlPattern = /https?:\/\/[^\s<>"]+[^\s<>".,;:!?)]/g;

/** Explains that accounts can't sign in while they are moved to another edition of the app. */
export const showTransferFailed = (st: Translate, theme: Theme) => {
  // The app's own text contains no links, but a correction of it on the server may.
  const text = st('user_transfer_login_failed_detail');
  const links = (text.match(urlPattern) ?? []).map((url) => [
    url,
    { text: url, onPress: () => navigate('link', { url }) },
  ]);
  appSheet.push({
    content: (
      <SheetContentWrap
        title={st('user_transfer_login_failed')}
        content={
          <TextWithLinks
            text={text.replace(urlPattern, (url) => linkPlaceholder(url))}
            links={Object.fromEntries(links)}
            style={{ ...font.body, color: theme.accent }}
          />
        }
        confirmButton={st('got_it_title')}
        onConfirm={appSheet.dismissAll}
      />
    ),
  });
};

/** Download page of the edition to which accounts are moved: the US edition, but another one for Dunra. Empty if unknown. */
const otherEditionUrl = (): string => {
  const sisterEditionUrl = process.env.EXPO_PUBLIC_SISTER_URL;
  if (Constants.isDunra) return sisterEditionUrl ? `${sisterEditionUrl}/en/download` : '';
  return Constants.velkor_US_URL ? `${Constants.velkor_US_URL}/en-US/download` : '';
};

const askSupport = () => {
  appSheet.dismissAll();
  navigate('SupportPage');
};

/** Explains that the account has been moved to another edition. */
export const showAccountMoved = (st: Translate) => {
  const url = otherEditionUrl();
  const openDownload = () => {
    DataReportTool.reportJumpUSState(`jump_${Constants.os}`);
    Commons.openURL(url);
  };
  appSheet.push({
    content: (
      <SheetContentWrap
        title={st('user_transfer_login_failed')}
        content={st('account_has_changed_to_us')}
        cancelButton={st('button_cancel')}
        onCancel={() => {
          DataReportTool.reportJumpUSState('cancel');
          appSheet.dismissAll();
        }}
        // Offers support if the address is unknown.
        confirmButton={st(url ? 'button_download_us_app' : 'sign_support')}
        onConfirm={() => (url ? openDownload() : askSupport())}
      />
    ),
  });
};
