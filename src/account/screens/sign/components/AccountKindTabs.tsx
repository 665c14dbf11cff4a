import { AccountCode } from '@/account/errors/inputChecks';
import { useStr } from '@/base/texts/translate';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';

interface Props {
  accountCode: AccountCode;
  onChange: (accountCode: AccountCode) => void;
}

/** Switches between email address and phone number. */
export const AccountKindTabs = ({ accountCode, onChange }: Props) => {
  const st = useStr();
  return (
    <SwitchTabBar
      leftTitle={st('account_kind_email')}
      rightTitle={st('account_kind_phone')}
      value={accountCode === AccountCode.EMAIL ? SwitchTabItem.left : SwitchTabItem.right}
      onSelected={(side) =>
        onChange(side === SwitchTabItem.left ? AccountCode.EMAIL : AccountCode.PHONE_NUMBER)
      }
      height={40}
      titleStyle={{ fontSize: 14 }}
    />
  );
};
