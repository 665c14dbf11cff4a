// The exits of one-click positions, by the names that other areas know.
export { problemOf as getTPOrSLState } from './exits/exit';
export { setOneClick as editOrderTPSL } from './exits/setOneClick';
export {
  useOneClickHolding as useActiveTPSLLimit,
  useOpeningHolding as useOpenTPSLLimit,
} from './exits/useHolding';
