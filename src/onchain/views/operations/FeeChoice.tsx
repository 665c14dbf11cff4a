import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { ChosenFees } from '@/onchain/operations/choices';
import { feesOf, shortFee, waitSecondsOf } from '@/onchain/operations/chosenFees';
import { useGasPrice } from '@/onchain/operations/fees';
import { GAS_COIN, type GasFees, GasOptionType } from '@/onchain/records/operations';
import { GasOptionSwitcher } from './GasOptionSwitcher';

interface Props {
  /** `undefined` while loading, so that no fees can be shown. */
  gasLimit: string | undefined;
  chosen: GasOptionType;
  /** Called with the fees at the tap, "NaN" if unknown. `useChosenFees` keeps them up to date with each block. */
  onChoose: (fees: ChosenFees) => void;
  /** Fees of a pending transaction that is to be replaced. Only higher ones are offered. */
  replacedFees?: GasFees;
}

const speeds = Object.values(GasOptionType);
const unknownFees = { base_fee: 'NaN', priority_fee: 'NaN', gas_limit: 'NaN', fee: 'NaN' };

/** Selects the speed of a transaction, with fees and duration. */
export const FeeChoice = ({ gasLimit, chosen, onChoose, replacedFees }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const { data: gasPrice, isLoading, error, refetch } = useGasPrice();
  if (!gasPrice?.options.length && !isLoading)
    return (
      <InlineRetry
        text={st('onchain_fees_failed')}
        showImage={false}
        error={error}
        onRetry={refetch}
        style={style.failed}
      />
    );
  const options = speeds.map((type) => {
    const fee = feesOf(gasPrice, type, gasLimit, replacedFees)?.fee;
    const value = new SafeDecimal(fee ?? 'NaN').times(gasPrice?.eth_usd_price ?? 'NaN');
    return {
      type,
      gasFee: fee === undefined ? '--' : `${format.amount(shortFee(fee))} ${GAS_COIN}`,
      estimatePrice: isKnownNumber(value) ? format.money(value) : undefined,
    };
  });
  const seconds = waitSecondsOf(gasPrice, chosen, replacedFees);
  const waitText = () => {
    // A space keeps the height of the line.
    if (Number.isNaN(seconds)) return ' ';
    if (seconds < 60) return st('onchain_wait_seconds', { seconds });
    return st('onchain_wait_minutes', { minutes: Math.round(seconds / 60) });
  };
  return (
    <View style={style.view}>
      <GasOptionSwitcher
        source={options}
        selected={options.find(({ type }) => type === chosen)}
        onSelect={({ type }) =>
          onChoose(feesOf(gasPrice, type, gasLimit, replacedFees) ?? { ...unknownFees, type })
        }
      />
      <Text style={style.wait}>{waitText()}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  view: { gap: 8 },
  failed: { minHeight: 100, justifyContent: 'center' },
  wait: { ...font.label, color: t.secondary },
}));
