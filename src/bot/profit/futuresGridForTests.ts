/**
 * Record of a short grid. At a price of 100, its total profit is 50: the margin of 520, the position's profit of 2 × (110 − 100), and
 * 10 withdrawn, minus the investment of 500.
 */
export const futuresGrid = {
  profit_reduce: 0,
  profit_reinvest: 0,
  total_cost: 500,
  quote_investment: 500,
  extra_margin: 0,
  margin_balance: 520,
  position: -2,
  position_open_price: 110,
  grid_profit: 30,
  profit_withdrawn: 10,
};
