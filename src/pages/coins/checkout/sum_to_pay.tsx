/** The head of a checkout. */
export const SumToPay = ({ yuan }: { yuan: number }) => (
  <>
    <h1 className="pt-24 text-center text-14 text-ink-soft">需要支付金额</h1>
    <p className="pt-8 pb-32 text-center font-digits text-40 leading-48 text-brand">
      <span className="text-24 font-bold">¥</span> {yuan.toFixed(2)}
    </p>
  </>
);
