/*
 * Maps the two account kinds to the sides of a tab bar, email left and phone right, and back again
 * on selection.
 */
import { AccountCode as AccountKind } from '@/account/errors/inputChecks';
import { useStr } from '@/base/texts/translate';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';

/**
 * The parent holds the selected kind: the tabs move only once it passes the new `accountKind`
 * back.
 */
interface Props {
  accountKind: AccountKind;
  onChange: (accountKind: AccountKind) => void;
}

/** Switches between email address and phone number. */
export const AccountKindTabs = ({ accountKind, onChange }: Props) => {
  const st = useStr();
  return (
    <SwitchTabBar
      leftTitle={st('account_kind_email')}
      rightTitle={st('account_kind_phone')}
      value={accountKind === AccountKind.EMAIL ? SwitchTabItem.left : SwitchTabItem.right}
      onSelected={(side) =>
        onChange(side === SwitchTabItem.left ? AccountKind.EMAIL : AccountKind.PHONE_NUMBER)
      }
      height={40}
      titleStyle={{ fontSize: 14 }}
    />
  );
};
