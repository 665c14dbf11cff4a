/*
 * Shows one row for each item that `securityItemsOf` derives from the account: a check mark if the
 * factor is bound, otherwise a button that passes the item's key to `onAdd`. The component keeps
 * no state, so a row changes only when the parent renders it with a new `account`.
 */
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { Text, View } from 'react-native';
import type { AccountInfo } from '@/account/state/accountInfo';
import type { SafeVerifyType } from '@/account/state/useBioBindData';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { openFactorBinding } from './openFactorBinding';
import { securityItemsOf } from './securityItems';

/**
 * Text keys by the `key` of a security item. A new kind of item needs an entry here, as its name
 * is looked up for the row and for the button's `owner`.
 */
const factorNames = {
  email: 'bind_email_radio_title',
  phone: 'bind_phone_radio_title',
  otp: 'bind_otp_radio_title',
} as const;

interface Props {
  account: AccountInfo;
  /**
   * If omitted, the button calls `openFactorBinding` with the factor.
   */
  onAdd?: (factor: SafeVerifyType) => void;
}

/** Lists the second factors of an account, with a button to add each missing one. */
export const AccountSecurityBind = ({ account, onAdd = openFactorBinding }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // The icon takes its colour as a prop, so it is read from the theme here and not in the styles.
  const { green } = useTheme();
  return (
    <View style={style.list}>
      {securityItemsOf(account).map(({ key, isBound }) => (
        <View key={key} style={style.row}>
          <Text style={style.name}>{st(factorNames[key])}</Text>
          {isBound ? (
            <View style={style.state}>
              <CircleCheck size={16} color={green} />
              <Text style={style.bound}>{st('security_bound')}</Text>
            </View>
          ) : (
            <VButton
              text={st('word_add')}
              owner={st(factorNames[key])}
              onPress={() => onAdd(key)}
              style={style.button}
              textStyle={style.buttonText}
            />
          )}
        </View>
      ))}
    </View>
  );
};

/**
 * The 44-point button fits into the row's minimum of 56, so at normal text sizes bound and missing
 * factors have rows of equal height. `flexShrink` lets a long name wrap and leaves the button its
 * space.
 */
const styles = createStyles((t) => ({
  list: { paddingHorizontal: 16, borderRadius: corner.card, backgroundColor: t.bgInfo },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  name: { flexShrink: 1, ...font.large, color: t.accent },
  state: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  bound: { ...font.body, color: t.green },
  button: { minHeight: 44, paddingVertical: 4, backgroundColor: t.divider },
  buttonText: { fontSize: 14 },
}));
