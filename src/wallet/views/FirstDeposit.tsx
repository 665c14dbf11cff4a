import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Drawing } from '@/component/view/Drawing';
import { useAmountTexts } from '@/wallet/balances/accountCurrency';
import { AssetsLink } from './AssetsLink';
import { showDepositSheet } from './walletSheets';

/** There is nothing to look at yet: what leads on takes its place. */
export const FirstDeposit = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText } = useAmountTexts();
  return (
    <View style={style.column}>
      <AssetsLink value={valueText(0)} />
      <Drawing name="coins" scale={1.6} />
      <Text style={style.headline}>{st('home_first_deposit')}</Text>
      <Text style={style.hint}>{st('home_first_deposit_text')}</Text>
      <VButton
        block
        type={VButtonType.primary}
        text={st('word_deposit')}
        onPress={() => showDepositSheet('home')}
        style={style.deposit}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { alignItems: 'center', paddingTop: 12, paddingBottom: 12 },
  headline: { ...font.figure, fontWeight: '600', color: t.accent, textAlign: 'center' },
  hint: {
    maxWidth: 240,
    marginTop: 8,
    ...font.body,
    color: t.secondary,
    textAlign: 'center',
  },
  deposit: { alignSelf: 'stretch', marginTop: 24 },
}));
