/** A page with the page inside it that is meant, to any depth. */
export interface NestedParams {
  screen?: string;
  params?: NestedParams | object;
}
