import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { ShowRootSheetSingleAlert } from '@/component/alert/ShowRootSheet';
import type { SignNavigation } from '../../state/signNavigation';

/** Tells that something takes an authenticator, and leads to binding one. */
export const showConstraintFactorAuthWarning = (
  str: Translate,
  theme: Theme,
  _navigation: SignNavigation | undefined,
  headline: string,
  detail: string,
) => {
  const style = styles(theme);
  ShowRootSheetSingleAlert({
    theme,
    title: str('factor_auth_title'),
    content: (
      <View style={style.texts}>
        <Text style={style.headline}>{headline}</Text>
        <Text style={style.detail}>{detail}</Text>
      </View>
    ),
    actions: [
      { text: str('trade_cancel') },
      { text: str('ga_bound_now_button'), onPress: () => navigate('GoogleAuth') },
    ],
    snapPoints: ['50%'],
  });
};

const styles = createStyles((t) => ({
  texts: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8 },
  headline: {
    fontSize: 16,
    lineHeight: 24,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  },
  detail: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
