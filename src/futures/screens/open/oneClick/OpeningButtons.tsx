import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { positionOpened$ } from '@/futures/screens/oneClick/positionOpened';
import { TransferButton } from '@/futures/screens/open/TransferButton';
import type { TopUp } from '@/futures/screens/open/useTopUp';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import type { EnteredOpening } from './enteredOpening';
import { OpeningButton } from './OpeningButton';
import type { OpeningEntry } from './openingEntry';
import type { useOneClickForm } from './useOneClickForm';
import { useMayHaveOpened } from './useOpening';
import type { useOpeningFigures } from './useOpeningFigures';

interface Props {
  /** The position in the form. */
  opening: Omit<EnteredOpening, 'available' | 'clearForm' | 'onOpened'> & {
    change: (part: Partial<OpeningEntry>) => void;
  };
  /** Undefined while loading. */
  available?: string;
  /** Clears the form after a position was sent. */
  clearSent: ReturnType<typeof useOneClickForm>['clearSent'];
  /** One button is shown for each side. */
  sides: readonly CustomOrderSide[];
  /** Texts of the buttons, buy first. */
  titles: readonly [string, string];
  figures: ReturnType<typeof useOpeningFigures>;
  /** The balance and the leverage are loaded. */
  isReady: boolean;
  topUp: TopUp;
}

/** The buttons that open a one-click position, or one that adds funds if the balance is empty. */
export const OpeningButtons = ({ available, clearSent, sides, titles, figures, topUp, ...props }: Props) => {
  const { symbol, source, investInfo, exits, change } = props.opening;
  const style = useStyle(styles);
  const opening: EnteredOpening = {
    ...props.opening,
    available: available ?? '0',
    // Called after the position was opened, or if the outcome is unknown.
    clearForm: ({ status }: ChangeOutcome) => {
      // The user can turn off in the settings that the form is cleared. The next tap then opens the same position again.
      if (status === 'accepted' && !GetAppPreferences('createdOrderResetAmount')) return;
      clearSent({ invest: investInfo.invest, exits });
      // `share`: fraction of the maximum investment that the user has selected.
      change({ share: 0 });
    },
    onOpened: () => {
      positionOpened$.next();
      refreshAccountDetail();
      // Hides errors, such as a missing balance, until the user changes the form.
      change({ isSent: true });
    },
  };
  const mayHaveOpened = useMayHaveOpened(opening);
  // Balances below the coin's smallest displayed unit count as empty.
  const isEmpty = available !== undefined && Number(available) < 10 ** -getFuturesCoinPrecision(symbol.quote);
  // An unanswered request may have used the balance: the button stays, as a retry looks for that position.
  if (source.type === 'own' && isEmpty && !mayHaveOpened) return <TransferButton topUp={topUp} />;
  return (
    <View style={style.buttons}>
      {sides.map((side) => (
        <OpeningButton
          key={side}
          side={side}
          title={titles[side === 'BUY' ? 0 : 1]}
          figures={figures}
          opening={opening}
          isReady={props.isReady}
        />
      ))}
    </View>
  );
};

const styles = createStyles(() => ({
  buttons: { gap: 8 },
}));
