/*
 * Puts a headline and a detail text, both handed in by the caller, into an alert. Only a confirmed
 * alert leads on to the `GoogleAuth` page; any other answer leaves the user where they are.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { AlertOb } from '@/component/alert/AlertOb';

/**
 * A component of its own, because `useStyle` is a hook and has to run while React renders, which
 * the exported function doesn't do.
 */
const MissingFactorText = ({ headline, detail }: { headline: string; detail: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.texts}>
      <Text style={style.headline}>{headline}</Text>
      <Text style={style.detail}>{detail}</Text>
    </View>
  );
};

/** Explains that an action requires an authenticator, and opens the page to bind one. */
export const showConstraintFactorAuthWarning = (headline: string, detail: string) =>
  AlertOb({
    title: $st('factor_auth_title'),
    content: <MissingFactorText headline={headline} detail={detail} />,
    okText: $st('ga_bound_now_button'),
  }).subscribe((isConfirmed) => isConfirmed && navigate('GoogleAuth'));

const styles = createStyles((t) => ({
  texts: { alignItems: 'center', gap: 8 },
  headline: {
    ...font.large,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  },
  detail: { ...font.body, textAlign: 'center', color: t.secondary },
}));
