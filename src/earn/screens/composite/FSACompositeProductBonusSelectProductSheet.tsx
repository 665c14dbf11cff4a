/*
 * Lists the invested parts of a portfolio and applies one bonus coupon to the part that the user
 * picks. The default export loads the portfolio and hands it to `PartSelection`, which filters and
 * sorts the parts and holds the selected id, the only state here. That id decides which row is
 * marked, whether the button is enabled and which lock is watched. Tapping the button sends the
 * coupon with the id of the part, not of the portfolio, and the outcome decides which callbacks
 * run.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type PortfolioPart, hasInvestment, investedInPart } from '@/earn/composite/parts';
import { SortKey } from '@/earn/composite/sortParts';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { isCouponValidFor } from '@/earn/coupons/couponTerms';
import { earnLockKey } from '@/earn/money/changeEarn';
import { applyCoupon } from '@/earn/money/coupon';
import { CouponMark } from '@/earn/screens/coupons/CouponMark';
import { StakingModuleTag } from '@/earn/terms';
import { PartColumns, useSortedParts } from './PartColumns';
import { PartRow } from './PartRow';
import { type Portfolio, PortfolioLoader } from './PortfolioPage';
import { useCoinFormatters } from './useCoinFormatters';

interface Props {
  /** Id of the portfolio. Its parts have ids of their own. */
  productId: string;
  /**
   * The coupon to be applied. A part's own `coupon` is a different one: it is already active there
   * and rules the part out.
   */
  coupon: BonusCoupon;
  /** Called when the server has accepted the coupon. */
  onUsed?: () => void;
  /** Closes the sheet. */
  onDone: () => void;
}

/** Whether the coupon can be used on a part: each part can have one at a time. */
const canApply = ({ product, coupon: activeCoupon }: PortfolioPart, coupon: BonusCoupon) =>
  !activeCoupon && isCouponValidFor(coupon, product);

const PartSelection = ({ product, parts, coupon, onUsed, onDone }: Portfolio & Omit<Props, 'productId'>) => {
  const { st, coin, plainAmount, rates } = useCoinFormatters(product.coin);
  // Parts without an investment are left out: the coupon would be wasted on them. Unknown investments are `NaN`, and stay.
  const { sorted: rows, columns } = useSortedParts(parts.filter((part) => !investedInPart(part).isZero()));
  // The initializer runs only on the first render, so sorting the columns later doesn't move the
  // selection. The first suitable row in the initial order wins: if A already has a coupon and B
  // has an investment the coupon is valid for, B is preselected. If no row qualifies, the id stays
  // undefined and the button is disabled.
  const [selectedId, selectId] = useState(
    () => rows.find((part) => hasInvestment(part) && canApply(part, coupon))?.product.product_id,
  );
  // The lock belongs to the selected part, so the loading state follows the selection. Hooks can't
  // be called conditionally, hence the fallback for no selection.
  const isBusy = useBusy(earnLockKey(selectedId ?? ''));
  const send = async (productId: string) => {
    const outcome = await applyCoupon({ coupon, productId });
    // The two checks differ on purpose: `onUsed` needs a confirmed 'accepted', while the sheet
    // closes as soon as `mayHaveSucceeded` is true. If it is false, the sheet stays open with its
    // selection.
    if (mayHaveSucceeded(outcome)) onDone();
    if (outcome.status === 'accepted') onUsed?.();
  };
  return (
    <SheetFrame
      title={st('fsa_composite_coupon_title')}
      onClose={onDone}
      actions={[
        {
          text: st('fsa_composite_coupon_use'),
          loading: isBusy,
          disabled: selectedId === undefined,
          // The comparison also narrows the type, as `send` takes no undefined id.
          onPress: () => selectedId !== undefined && void send(selectedId),
        },
      ]}
    >
      <View style={{ gap: 8 }}>
        {rows.length === 0 ? (
          <EmptyComponent drawing="coupon" text={st('fsa_redeem_without_any_invest')} />
        ) : (
          <PartColumns {...columns} last={[{ title: coin, key: SortKey.investment }]} />
        )}
        {rows.map((part) => {
          const { product_id: id } = part.product;
          return (
            <PartRow
              key={id}
              product={part.product}
              badge={
                part.coupon && (
                  <CouponMark
                    tag={StakingModuleTag.fsArbitrageV2}
                    product={part.product}
                    coupon={part.coupon}
                  />
                )
              }
              middle={rates(part)}
              end={{ value: plainAmount(investedInPart(part)) }}
              isSingleChoice
              isSelected={id === selectedId}
              disabled={!canApply(part, coupon)}
              onPress={() => selectId(id)}
            />
          );
        })}
      </View>
    </SheetFrame>
  );
};

/** Selects the part of a portfolio that a coupon is applied to. */
export default function FSACompositeProductBonusSelectProductSheet({ productId, ...props }: Props) {
  return (
    <PortfolioLoader productId={productId}>
      {(portfolio) => <PartSelection {...portfolio} {...props} />}
    </PortfolioLoader>
  );
}
