/** What a new bot will do with the user's money, as its confirm sheet tells it. Rows without a value are left out. */
export interface Summary {
  rows: readonly { title: string; value: string | undefined }[];
  /** What the user should know before saying yes. */
  notes?: readonly string[];
  /** Parts of the investment, from 0 to 1, which add up to 1. */
  parts?: readonly { title: string; share: number }[];
}
