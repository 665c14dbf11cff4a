// Whenever tests run, each file begins at the same moment: the sandbox's prices follow the clock, and so does what its users
// have by now. TEST_TIME tries another one, such as the last second of a year. Comes before all that keeps `Date` for itself.
const { now } = Date;
const lead = Date.parse(process.env.TEST_TIME ?? '2026-12-25T10:00:00Z') - now();
const testNow = () => now() + lead;
Date.now = testNow;
globalThis.Date = new Proxy(Date, {
  construct: (target, values, self) => Reflect.construct(target, values.length ? values : [testNow()], self),
});
