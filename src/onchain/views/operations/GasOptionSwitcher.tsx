/*
 * Draws one radio button per entry of `source`, in a row, each with the name of a speed, the fee
 * and, if known, its value in money. It holds no state: a tap hands the whole entry to `onSelect`,
 * and the highlight moves once the parent passes another `selected`. `FeeChoice` builds the
 * entries and looks up the fees again by the `type` of the tapped one, so the texts here serve for
 * display alone.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { GasOptionType } from '@/onchain/records/operations';
import { useWalletColors } from '@/onchain/views/brand';

export interface DisplayedGasOption {
  type: GasOptionType;
  /** Formatted fee in ETH. */
  gasFee: string;
  /** Formatted value of the fee in the user's currency. */
  estimatePrice?: string;
}

interface Props {
  /**
   * Shown in this order. Each `type` may occur once, as it is also the React key of its button.
   */
  source: readonly DisplayedGasOption[];
  /**
   * No button is marked without it.
   */
  selected?: DisplayedGasOption;
  onSelect: (option: DisplayedGasOption) => void;
}

/**
 * `satisfies` turns a speed without a label into a compile error, while `as const` keeps the exact
 * ids instead of widening them to `string`.
 */
const labels = {
  slow: 'trade_wallet_account_transaction_speedup_slow',
  medium: 'trade_wallet_account_transaction_speedup_medium',
  fast: 'trade_wallet_account_transaction_speedup_fast',
} as const satisfies Record<GasOptionType, string>;

/** Selects the speed of a transaction. */
export const GasOptionSwitcher = ({ source, selected, onSelect }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, accentSub } = useTheme();
  const { amber } = useWalletColors();
  return (
    <View role="radiogroup" aria-label={st('onchain_network_fee')} style={style.row}>
      {source.map((option) => {
        // Compared by `type`, not by identity, since `FeeChoice` creates new objects on each
        // render. A `selected` from an earlier render still marks the right button.
        const isSelected = option.type === selected?.type;
        const color = isSelected ? amber : accent;
        return (
          <TouchableOpacity
            key={option.type}
            role="radio"
            aria-checked={isSelected}
            onPress={() => onSelect(option)}
            style={[style.cell, isSelected && { borderWidth: 1, borderColor: amber }]}
          >
            <Text style={[style.label, { color }]}>{st(labels[option.type])}</Text>
            <ShrinkingText style={[style.fee, { color }]}>{option.gasFee}</ShrinkingText>
            {option.estimatePrice !== undefined && option.estimatePrice !== '' && (
              <Text numberOfLines={1} style={[style.estimate, { color: isSelected ? amber : accentSub }]}>
                {option.estimatePrice}
              </Text>
            )}
          </TouchableOpacity>
        );
      })}
    </View>
  );
};

/**
 * `minHeight` keeps the row from collapsing to two lines of text while the value in money is
 * unknown. The border set here is the one of an unselected cell: the selected one overrides its
 * width and colour inline.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  cell: {
    flex: 1,
    minHeight: 88,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 4,
    borderWidth: 0.5,
    borderRadius: corner.control,
    borderColor: t.secondarySub,
  },
  label: { ...font.body, fontWeight: '600' },
  fee: { ...font.label, fontVariant: ['tabular-nums'] },
  estimate: { ...font.tag, fontVariant: ['tabular-nums'] },
}));
