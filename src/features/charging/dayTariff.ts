// Standard prices for charging a car, in yuan per kWh.
export const dayTariff = [
  { time: '00:00:00-07:59:59', price: '1.00', electricityFees: '0.90', serviceCharge: '0.10' },
  { time: '08:00:00-10:59:59', price: '1.21', electricityFees: '1.10', serviceCharge: '0.11' },
  { time: '11:00:00-11:59:59', price: '1.32', electricityFees: '1.20', serviceCharge: '0.12' },
  { time: '12:00:00-13:59:59', price: '1.32', electricityFees: '1.20', serviceCharge: '0.12' },
  { time: '14:00:00-18:59:59', price: '1.34', electricityFees: '1.20', serviceCharge: '0.14' },
  { time: '19:00:00-23:59:59', price: '1.43', electricityFees: '1.30', serviceCharge: '0.13' },
]

/** Whether `hour` (0 to 23) is within the row's period. */
export function isNow({ time }: { time: string }, hour: number) {
  const [from, to] = time.split('-').map((text) => Number(text.slice(0, 2)))
  return from! <= hour && hour <= to!
}
