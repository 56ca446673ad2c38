/** What an invoice costs: `taxPoint` per cent of the amount, to the fen. */
export const invoiceFee = (amount: number, taxPoint: number) => (amount * taxPoint / 100).toFixed(2)
