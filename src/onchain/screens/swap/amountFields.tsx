import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NumberInput } from '@/component/form/number/NumberInput';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { useAnnounceOnce } from '@/component/text/useAnnounceOnce';
import { useWalletFormatters } from '@/onchain/amounts';
import { maxTypedDecimals } from '@/onchain/swap/swapAmounts';

/** Font size of an amount, smaller for long ones. */
const sizeFor = (text: string) => {
  if (text.length <= 9) return 24;
  return text.length <= 13 ? 18 : 14;
};

interface PaidProps {
  amount: string;
  /** Decimals of the token. */
  decimals?: number;
  /** The largest possible amount is being calculated: the user pays all ETH, less the network fee. */
  isBusy: boolean;
  onChange: (amount: string) => void;
}

/** Field for the paid amount. The received one can't be typed. */
export const PaidAmount = ({ amount, decimals, isBusy, onChange }: PaidProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  if (isBusy) return <LoadingRing size={20} color={secondary} style={style.busy} />;
  return (
    <NumberInput
      aria-label={st('onchain_swap_amount')}
      placeholder="0"
      value={amount}
      precision={maxTypedDecimals(decimals)}
      onTextChanged={onChange}
      style={style.field}
      inputStyle={[style.input, { fontSize: sizeFor(amount) }]}
    />
  );
};

interface ReceivedProps {
  /** `undefined` without a paid amount. */
  amount?: string;
  /**
   * Identifies the paid amount and the tokens. Screen readers announce the result only when this changes, not after each quote.
   */
  announcementKey?: string;
  isLoading: boolean;
}

/** Received amount of the latest quote. */
export const ReceivedAmount = ({ amount, announcementKey, isLoading }: ReceivedProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const text = amount === undefined ? '0' : format.roughly(amount);
  const announcementProps = useAnnounceOnce(announcementKey);
  // Screen readers announce changes only within elements that already existed.
  return (
    <View role="status" {...announcementProps}>
      {isLoading ? (
        <View role="img" aria-label={st('common_loading')} style={style.skeleton} />
      ) : (
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={1.2}
          style={[style.received, { fontSize: sizeFor(text) }, amount === undefined && style.emptyAmount]}
        >
          {text}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  busy: { alignSelf: 'flex-end' },
  field: { height: 44, borderWidth: 0, paddingHorizontal: 0 },
  input: { textAlign: 'right', fontWeight: '600' },
  received: {
    lineHeight: 32,
    textAlign: 'right',
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  emptyAmount: { color: t.secondary },
  skeleton: {
    width: 96,
    height: 24,
    alignSelf: 'flex-end',
    borderRadius: corner.tag,
    backgroundColor: t.fill,
  },
}));
