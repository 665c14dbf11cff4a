import { useState } from 'react';
import { useSLendProducts } from '@/earn/lending/loanOffers';

/**
 * Selects the terms of a new loan from the current offers for a collateral coin: a product, which has a term in days and an
 * interest rate, and a mode, which is a ratio between the loan and the value of its collateral.
 */
export const useLoanTerms = (coin: string) => {
  const [selectedId, selectId] = useState<string>();
  const [selectedMode, selectMode] = useState<string>();
  /** Term and mode that were selected for the previous coin. They are selected again if this coin has them, too. */
  const [previousTerms, setPreviousTerms] = useState<{ days?: number; mode?: string }>({});
  // "true": polls the offers as long as the sheet is open.
  const { products, modeRules, ...offersQuery } = useSLendProducts(true, coin);
  // The offers load later than the form, and are selected as soon as they are known. This happens only once for each coin: if the
  // selected term is no longer offered, the user must not take out a loan with another one by mistake.
  const initialProduct = products.find(({ term_days }) => term_days === previousTerms.days) ?? products[0];
  const initialRule = modeRules.find(({ mode }) => mode === previousTerms.mode) ?? modeRules[0];
  if (selectedId === undefined && initialProduct) selectId(initialProduct.product_id);
  if (selectedMode === undefined && initialRule?.mode) selectMode(initialRule.mode);
  const product = products.find(({ product_id }) => product_id === selectedId);
  const rule = modeRules.find(({ mode }) => mode === selectedMode);
  return {
    products,
    modeRules,
    offersQuery,
    /** The selected product and mode. Undefined while loading, and if they are no longer offered. */
    product,
    rule,
    selectedId,
    selectId,
    selectedMode,
    selectMode,
    /** Call this when the user selects another coin. Nothing is selected until its offers have loaded. */
    resetTerms: () => {
      // Without a product, no terms were selected for the last coin, so those from before it stay.
      if (product) setPreviousTerms({ days: product.term_days, mode: selectedMode });
      selectId(undefined);
      selectMode(undefined);
    },
  };
};
