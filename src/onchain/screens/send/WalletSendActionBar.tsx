/*
 * Lays out the footer of a send form: a caption above the token's icon and amount, with the submit
 * button beside them. It keeps no state and makes no checks of its own, so the caller formats the
 * amount and decides when the button is disabled or busy.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletIconCoin } from '@/onchain/views/token/WalletIconCoin';

interface Props {
  token: WalletToken;
  caption: string;
  /** Formatted amount with the name of the token. */
  value: string;
  submitText: string;
  isDisabled: boolean;
  /**
   * Passed to the button as `loading`, separately from `isDisabled`: a form can be complete while
   * an operation is still running.
   */
  isBusy: boolean;
  onSubmit: () => void;
}

/** Footer with the sent amount and the submit button. */
export const WalletSendActionBar = (props: Props) => {
  const { token, caption, value, submitText, isDisabled, isBusy, onSubmit } = props;
  const style = useStyle(styles);
  return (
    <PageFooter>
      <View style={style.bar}>
        <View style={style.words}>
          <Text style={style.caption}>{caption}</Text>
          <View style={style.line}>
            <WalletIconCoin token={token} size={16} />
            <ShrinkingText style={style.value}>{value}</ShrinkingText>
          </View>
        </View>
        <VButton
          type={VButtonType.primary}
          text={submitText}
          disabled={isDisabled}
          loading={isBusy}
          onPress={onSubmit}
          style={style.submit}
        />
      </View>
    </PageFooter>
  );
};

/**
 * The texts and the button share the width 1.5 to 1: of 250 points left after the gap, 150 go to
 * the texts. Digits of equal width keep the amount steady while it changes.
 */
const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1.5, gap: 2 },
  caption: { ...font.label, color: t.secondary },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  value: {
    flexShrink: 1,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  submit: { flex: 1, minHeight: 46 },
}));
