import ArrowDown from 'lucide-react-native/icons/arrow-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButtonType } from '@/component/button/VButton';
import { useInterval } from '@/component/hooks/timing';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { isKnown, useFigures } from '../../amounts';
import type { Choices, OperationKind } from '../../operations/choices';
import { shortFee } from '../../operations/chosenFees';
import type { OperationWarning } from '../../operations/runOperation';
import { WalletAccountService } from '../../requests';
import { GAS_COIN } from '../../records/operations';
import { WarningHintView } from '../../views/WarningHintView';
import { WholeAddress } from '../../views/WholeAddress';
import { MovedAlone, MovedRow } from './MovedToken';
import { isWhole, operationFaces } from './operationFaces';

interface Props<Kind extends OperationKind> {
  kind: Kind;
  choice: Choices[Kind];
  warnings: readonly OperationWarning[];
  onConfirm: () => void;
  onCancel: () => void;
}

/** For how many more seconds a quote holds; without one, there is no hurry. */
const useSecondsLeft = (end: number | undefined): number => {
  const [time, setTime] = useState(now);
  useInterval(() => setTime(now()), end !== undefined && time < end ? 250 : undefined);
  return end === undefined ? Infinity : Math.max(0, Math.ceil((end - time) / 1000));
};

/** The last look at what is about to be signed. */
export default function OperationSheet<Kind extends OperationKind>(props: Props<Kind>) {
  const { kind, choice, warnings, onConfirm, onCancel } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { secondary, error } = useTheme();
  const figures = useFigures();
  const ethPrice = useQuery(WalletAccountService.getGasPrice()).data?.eth_usd_price;
  const feeText = (fee: string) => {
    if (!isKnown(fee)) return '--';
    const value = new SafeDecimal(fee).times(ethPrice ?? 'NaN');
    return `${figures.amount(shortFee(fee))} ${GAS_COIN}${isKnown(value) ? ` (${figures.money(value)})` : ''}`;
  };
  const face = operationFaces[kind](choice, { st, figures, feeText });
  const { title, paid, bought, receiver, facts, note, expireTime } = face;
  const left = useSecondsLeft(expireTime);
  const isOff =
    left === 0 || warnings.some(({ isDangerous }) => isDangerous) || !isWhole(face, choice.fees.fee);
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('button_cancel'), type: VButtonType.default, onPress: onCancel },
        { text: st('onchain_confirm'), onPress: onConfirm, disabled: isOff },
      ]}
    >
      <View style={style.content}>
        {paid && bought ? (
          <View style={style.sides}>
            <MovedRow moved={paid} />
            <View style={style.between}>
              <View style={style.line} />
              <View style={style.arrow}>
                <ArrowDown size={16} color={secondary} />
              </View>
            </View>
            <MovedRow moved={bought} />
          </View>
        ) : (
          paid && <MovedAlone moved={paid} />
        )}
        {expireTime !== undefined && (
          <Text role={left ? undefined : 'alert'} style={[style.note, !left && { color: error }]}>
            {left ? st('onchain_quote_holds', { seconds: left }) : st('onchain_quote_over')}
          </Text>
        )}
        {warnings.map(({ message, isDangerous }) => (
          <WarningHintView key={message} message={message} isRedHighlight={isDangerous} />
        ))}
        {receiver && (
          <View style={style.receiver}>
            <Text style={style.label}>{receiver.title}</Text>
            <WholeAddress address={receiver.address} />
          </View>
        )}
        <ParamsList data={facts} />
        {note !== undefined && <Text style={style.note}>{note}</Text>}
      </View>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 16 },
  sides: { borderWidth: 1, borderRadius: 12, borderColor: t.divider },
  between: { height: 1, alignItems: 'center', justifyContent: 'center', zIndex: 1 },
  line: { position: 'absolute', start: 12, end: 12, height: 1, backgroundColor: t.divider },
  arrow: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  receiver: { gap: 4, padding: 12, borderRadius: 12, backgroundColor: t.fill },
  label: { fontSize: 12, lineHeight: 16, color: t.secondary },
  note: { fontSize: 12, lineHeight: 18, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
