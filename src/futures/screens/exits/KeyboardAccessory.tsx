import type { ReactNode } from 'react';
import { InputAccessoryView, Keyboard, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExitMode } from '@/futures/exits/exit';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import type { Numeric } from '@/network/number/SafeDecimal';
import { Constants } from '@/platform/build/constants';

// Keyboard bar for the input fields of an exit: a take-profit (`tp`) or stop-loss (`sl`), which closes a position.

/** Start of the ids by which iOS assigns an accessory bar to a text field. `ExitInput` adds a unique suffix. */
export const AccessoryViewID = {
  FUTURE_PAGE_TRADE_TP: 'FUTURE_PAGE_TRADE_TP',
  FUTURE_PAGE_TRADE_SL: 'FUTURE_PAGE_TRADE_SL',
} as const;
export const accessoryOf: Record<ExitMode, string> = {
  tp: AccessoryViewID.FUTURE_PAGE_TRADE_TP,
  sl: AccessoryViewID.FUTURE_PAGE_TRADE_SL,
};

/** A bar above the keyboard, on iOS only. The numeric keyboard of iPhones has no other way to close it. */
export const KeyboardAccessory = ({ nativeID, children }: { nativeID: string; children: ReactNode }) =>
  Constants.isIos ? <InputAccessoryView nativeID={nativeID}>{children}</InputAccessoryView> : null;

interface TickerProps {
  latest?: Numeric;
  precision: number;
  onPress: (latestPrice: Numeric) => void;
}

/** Inserts the latest price into the field. */
export const TickerBtn = ({ latest, precision, onPress }: TickerProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const price = Number(latest) ? latest : undefined;
  return (
    <TouchableOpacity
      role="button"
      disabled={price === undefined}
      onPress={() => price !== undefined && onPress(price)}
      style={style.button}
    >
      <Text style={style.price}>
        {`${st('future_sk_last_price')}: ${price === undefined ? '--' : num(price, { precision, subscriptZeros: true })}`}
      </Text>
    </TouchableOpacity>
  );
};

interface Props {
  nativeID: string;
  positionToExit: PositionToExit;
  /** Receives the latest price. Undefined if the field doesn't take a price. */
  onPrice?: (price: Numeric) => void;
}

/** Bar with a button that inserts the latest price, and one that closes the keyboard. */
export const ExitAccessory = ({ nativeID, positionToExit, onPrice }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <KeyboardAccessory nativeID={nativeID}>
      <View style={style.bar}>
        {onPrice ? (
          <TickerBtn
            latest={positionToExit.latest}
            precision={positionToExit.symbol.precision}
            onPress={onPrice}
          />
        ) : (
          // Keeps the other button at the end of the bar.
          <View />
        )}
        <TouchableOpacity role="button" onPress={Keyboard.dismiss} style={style.button}>
          <Text style={style.done}>{st('button_done')}</Text>
        </TouchableOpacity>
      </View>
    </KeyboardAccessory>
  );
};

const styles = createStyles((t) => ({
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    backgroundColor: t.bgSub,
  },
  button: { minHeight: 44, justifyContent: 'center' },
  price: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  done: { ...font.body, fontWeight: '600', color: '#007AEB' },
}));
