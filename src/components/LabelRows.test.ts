import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import LabelRows from './LabelRows.vue'

test('shows values, codes by name and rows only where something is set', () => {
  const record = { person: 'Ann', status: 0, kind: 9, remark: null, count: 0 }
  const rows = mount(LabelRows<typeof record>, {
    props: {
      record,
      rows: [
        { label: 'Name', value: 'person' },
        { label: 'State', value: 'status', names: { 0: 'valid' }, tag: () => 'green' },
        { label: 'Kind', value: 'kind', names: { 1: 'car' } },
        { label: 'Remark', value: 'remark', ifSet: true },
        { label: 'Count', value: 'count', ifSet: true },
        { label: 'Both', value: ({ person, count }) => person + count },
      ],
    },
  })
  const texts = rows.findAll('dl > div').map((row) =>
    row
      .findAll('dt, dd')
      .map((part) => part.text())
      .join(': '),
  )
  expect(texts).toEqual(['Name: Ann', 'State: valid', 'Kind: 9', 'Count: 0', 'Both: Ann0'])
  expect(rows.get('.green').text()).toBe('valid')
})
