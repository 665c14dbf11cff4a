/*
 * Switches between two order forms for one coin, under tabs that share a FormScope. The quick form
 * can also switch to the complete one itself, through onLimit. Both forms have the symbol as their
 * key, so another coin mounts a new form and drops the state kept inside the old one. Pending
 * sales are shown to guests too, but the notice and the order panel need a signed-in user.
 */
import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { FormScope } from '@/component/form/FormScope';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide } from '@/order/terms';
import { UnansweredOrderNotice } from '@/order/views/UnansweredOrderNotice';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { SpotPanel } from '@/spot/screens/orders/SpotPanel';
import { SpotOrderForm } from '@/spot/screens/page/SpotOrderForm';
import { PendingSales } from './PendingSales';
import { QuickTradeForm } from './QuickTradeForm';

interface Props {
  symbol: ExchangeSymbol;
  /**
   * Reaches only the quick form.
   */
  isActive: boolean;
  /** Side that the forms start with. */
  side?: CustomOrderSide;
}

/**
 * Trades a meme coin, either with a quick market order or with the complete order form. Below are sales that follow a purchase
 * once it is filled, and open orders.
 */
export const MemeTrade = ({ symbol, isActive, side }: Props) => {
  const st = useStr();
  const isSignedIn = useIsLogin();
  // Kept outside the keyed forms, so the chosen tab survives a change of symbol while the form
  // itself starts anew.
  const [isQuick, setQuick] = useState(true);
  return (
    <FormScope subject={symbol.symbol}>
      <SliderTopBar
        items={[{ title: st('meme.trade.simple.trade.title') }, { title: st('meme_trade_all') }]}
        index={isQuick ? 0 : 1}
        onSelected={(index) => setQuick(index === 0)}
      />
      {isQuick ? (
        <QuickTradeForm
          key={symbol.symbol}
          symbol={symbol}
          isActive={isActive}
          firstSide={side}
          onLimit={() => setQuick(false)}
        />
      ) : (
        <SpotOrderForm key={symbol.symbol} symbol={symbol} />
      )}
      <PendingSales />
      {isSignedIn && (
        <>
          <UnansweredOrderNotice lockKey={spotFormLockKey(symbol.symbol)} />
          <SpotPanel symbol={symbol} />
        </>
      )}
    </FormScope>
  );
};
