/*
 * Shows the form for closing one futures position and opens it in a sheet. A tab index picks the
 * form: 0 and 1 share one for a market or a limit order, and 2 splits the closing into several
 * orders. The shared form gets callbacks bound to this position, which estimate the result and
 * send the order.
 */
import { useStr } from '@/base/texts/translate';
import { useChoice } from '@/component/form/FormScope';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { positionLockKey } from '@/futures/account/livePosition';
import { closeManualPosition } from '@/futures/close/closeManualPosition';
import { closeOrderRequest } from '@/futures/close/closeOrderRequest';
import { manualCloseResult } from '@/futures/close/closeResult';
import { openPositionSheet, type PositionFormProps } from '@/futures/screens/positions/positionSheet';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ClosePartForm } from './ClosePartForm';
import { CloseSplitForm } from './CloseSplitForm';
import { useRealizedProfits } from './useRealizedProfits';

const CloseForm = ({ position, onDone }: PositionFormProps) => {
  const st = useStr();
  // The hooks run before the early return for split orders, so switching tabs doesn't change their
  // order, which React requires.
  const symbol = useSymbolWithDefault(position.symbol);
  /** Index of the selected tab: market order, limit order, or several orders. */
  const [method, setMethod] = useChoice('closingMethod', 0);
  const realizedProfitOf = useRealizedProfits([position]);
  // Both forms receive these same tabs, so the user can switch back from either one.
  const methodTabs = (
    <SliderTopBar
      items={[
        { title: st('word_market') },
        { title: st('futures_type_limit') },
        { title: st('close_split') },
      ]}
      index={method}
      onSelected={setMethod}
    />
  );
  if (method === 2) return <CloseSplitForm position={position} methodTabs={methodTabs} onDone={onDone} />;
  // The quantity is passed without its sign: -0.03 becomes "0.03", and `isLong` carries the
  // direction instead. An unknown side stays undefined rather than counting as short. Only index 1
  // sets `limitSide`.
  return (
    <ClosePartForm
      tradedPair={symbol}
      isLong={position.position_side === 'unknown' ? undefined : position.position_side === 'LONG'}
      openQuantity={new SafeDecimal(position.positionQuantity).abs().toFixed()}
      lockKey={positionLockKey(position.position_id)}
      // Undefined closes the position with a market order.
      limitSide={method === 1 ? closeOrderRequest(position).side : undefined}
      firstField={methodTabs}
      resultOf={(closing) => manualCloseResult(position, closing, realizedProfitOf(position))}
      onSend={({ latestPrice, closeProfitText, ...closedPart }) =>
        // The order to send, and data for its checks and message.
        closeManualPosition({ position, ...closedPart }, { symbol, latestPrice, closeProfitText })
      }
      onDone={onDone}
    />
  );
};

/** Opens the sheet in which the user closes a futures position, or a part of it. */
export const openCloseSheet = (position: FuturesPosition) => openPositionSheet(position, CloseForm);
